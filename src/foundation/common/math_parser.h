#pragma once
// Small sums in number fields: 12*3+4.
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace talmo {

class DivideByZeroError : public std::domain_error {
public:
    DivideByZeroError() : std::domain_error("Attempted to divide by zero.") {}
};

// The Try forms say false, with 0, where the others throw.
namespace MathParser {

double Evaluate(std::string_view text);
float EvaluateFloat(std::string_view text);
float EvaluateFloat(std::string_view text, int precision);  // rounded, ties away from zero
bool TryEvaluate(std::string_view text, double& result);
bool TryEvaluateFloat(std::string_view text, float& result);
bool TryEvaluateFloat(std::string_view text, int precision, float& result);

std::vector<std::string> ToPostfix(std::string_view text);
bool TryToPostfix(std::string_view text, std::vector<std::string>& postfix);
double EvaluatePostfix(const std::vector<std::string>& postfix);
bool TryEvaluatePostfix(const std::vector<std::string>& postfix, double& result);

double ApplyOperator(double a, double b, char op);
bool TryApplyOperator(double a, double b, char op, double& result);
bool IsOperator(char character);
int Precedence(char character);

}  // namespace MathParser
}  // namespace talmo
