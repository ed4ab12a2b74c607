/*
 * Evaluates arithmetic text in two stages: ToPostfix orders the tokens with a stack of operators,
 * then EvaluatePostfix runs them on a stack of numbers. Failures travel as exceptions, and the Try
 * forms turn them into false and a cleared result through one shared helper. The float forms
 * compute in double and narrow at the very end.
 */
#include "foundation/common/math_parser.h"

#include "engine/core/log.h"
#include "foundation/common/core_extensions.h"
#include "foundation/text/any_text.h"
#include "foundation/text/characters.h"

namespace talmo::MathParser {
namespace {

constexpr std::string_view kDigits = "0123456789.";

[[noreturn]] void Fail(const std::string& what) { throw std::invalid_argument(what); }

float ToFloat(double value) {
    // The negated comparison also turns away NaN, which fails any comparison.
    if (!(std::abs(value) <= std::numeric_limits<float>::max())) Fail("The result is too large");
    return float(value);
}

// A failure that the text explains is plainly false; any other is told to the log.
template <class T, class F>
bool Try(T& result, F compute) {
    // The specific handlers must stand before std::exception, their common base, or these expected
    // failures would be logged too.
    try {
        result = compute();
        return true;
    } catch (const std::invalid_argument&) {
    } catch (const std::out_of_range&) {
    } catch (const DivideByZeroError&) {
    } catch (const std::exception& error) {
        Log::Error(error.what());
    }
    result = {};
    return false;
}

}  // namespace

double Evaluate(std::string_view text) { return EvaluatePostfix(ToPostfix(text)); }

float EvaluateFloat(std::string_view text) {
    double value;
    // Going through TryEvaluate makes a division by zero arrive here as invalid_argument, unlike
    // in Evaluate, which lets DivideByZeroError through.
    if (!TryEvaluate(text, value)) Fail("Invalid expression");
    return ToFloat(value);
}

float EvaluateFloat(std::string_view text, int precision) {
    if (precision < 0) throw std::out_of_range("precision");
    double value;
    if (!TryEvaluate(text, value)) Fail("Invalid expression");
    // The double overload of Round is chosen here; it throws out_of_range for a precision above
    // 15.
    return ToFloat(CoreExtensions::Round(value, precision));
}

bool TryEvaluate(std::string_view text, double& result) {
    return Try(result, [&] { return Evaluate(text); });
}
bool TryEvaluateFloat(std::string_view text, float& result) {
    return Try(result, [&] { return EvaluateFloat(text); });
}
bool TryEvaluateFloat(std::string_view text, int precision, float& result) {
    return Try(result, [&] { return EvaluateFloat(text, precision); });
}

// 12*3+4 becomes 12 3 * 4 +, and 2*(3+4) becomes 2 3 4 + *. Parentheses steer the order and never
// reach the output. Whether a run of digits and points is a real number is left to
// EvaluatePostfix.
std::vector<std::string> ToPostfix(std::string_view text) {
    text = Trim(text);
    std::vector<std::string> postfix;
    std::string operators;
    auto popOperator = [&] {
        postfix.emplace_back(1, operators.back());
        operators.pop_back();
    };
    // Holds the last character of the previous step, which tells a sign from a subtraction: in
    // 2*-3 the minus follows an operator and joins the 3, in 5-3 it follows a digit.
    char last = '(';  // a minus at the start belongs to its number
    while (!text.empty()) {
        const char c = text[0];
        std::string_view character = NextCharacter(text);
        std::size_t size = character.size();
        if (IsBlank(character)) {
        } else if (kDigits.find(c) != kDigits.npos || (c == '-' && (last == '(' || IsOperator(last)))) {
            // The search starts at 1 to step over a leading minus, which is not among kDigits.
            size = std::min(text.find_first_not_of(kDigits, 1), text.size());
            postfix.emplace_back(text.substr(0, size));
        } else if (c == '(') {
            operators += c;
        } else if (c == ')') {
            while (!operators.empty() && operators.back() != '(') popOperator();
            // The stack ran out before a '(' turned up, so this ')' has no partner.
            if (operators.empty()) Fail("Mismatched parentheses");
            operators.pop_back();
        } else if (IsOperator(c)) {
            while (!operators.empty() && Precedence(operators.back()) >= Precedence(c)) popOperator();
            // Operators of equal rank were popped first, which makes 8-3-2 mean (8-3)-2. A '('
            // ranks 0 and stops the popping.
            operators += c;
        } else {
            Fail("Invalid character: " + std::string(character));
        }
        last = text[size - 1];
        text.remove_prefix(size);
    }
    while (!operators.empty()) {
        // A '(' still here was never closed.
        if (operators.back() == '(') Fail("Mismatched parentheses");
        popOperator();
    }
    return postfix;
}

bool TryToPostfix(std::string_view text, std::vector<std::string>& postfix) {
    return Try(postfix, [&] { return ToPostfix(text); });
}

double EvaluatePostfix(const std::vector<std::string>& postfix) {
    std::vector<double> numbers;
    for (const std::string& token : postfix) {
        // Numbers are tried first, so -3 is read as a value and only a lone sign gets to the
        // operator branch.
        if (auto number = ParseDouble(token)) {
            numbers.push_back(*number);
        } else if (token.size() == 1 && IsOperator(token[0])) {
            if (numbers.size() < 2) Fail("Invalid expression");
            // The right operand was pushed last: for 8 2 / the top is 2, and 8 is replaced by 4.
            double b = numbers.back();
            numbers.pop_back();
            numbers.back() = ApplyOperator(numbers.back(), b, token[0]);
        } else {
            Fail("Invalid token: " + token);
        }
    }
    // Empty input leaves no number, and two numbers without an operator leave two; both are
    // refused.
    if (numbers.size() != 1) Fail("Invalid expression");
    return numbers[0];
}

bool TryEvaluatePostfix(const std::vector<std::string>& postfix, double& result) {
    return Try(result, [&] { return EvaluatePostfix(postfix); });
}

double ApplyOperator(double a, double b, char op) {
    switch (op) {
        case '+': return a + b;
        case '-': return a - b;
        case '*': return a * b;
        case '/':
            if (b == 0) throw DivideByZeroError();
            return a / b;
    }
    Fail(std::string("Unknown operator: ") + op);
}

bool TryApplyOperator(double a, double b, char op, double& result) {
    return Try(result, [&] { return ApplyOperator(a, b, op); });
}

bool IsOperator(char character) { return Precedence(character) > 0; }

// Decides what counts as an operator as well as its rank. A new one needs a case here and in
// ApplyOperator.
int Precedence(char character) {
    switch (character) {
        case '*':
        case '/': return 2;
        case '+':
        case '-': return 1;
    }
    return 0;
}

}  // namespace talmo::MathParser
