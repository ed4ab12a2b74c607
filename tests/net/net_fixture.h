#pragma once
// One real server for all tests of this program, on a free port of this machine.
#include <filesystem>
#include <functional>
#include <string>

#include "net/link/local_server.h"

talmo::LocalServer& TestServer();
std::string Tell(const std::string& line);    // a control line
std::string Heard(const std::string& event);  // what the server received, as JSON

std::filesystem::path PicturesOfServer();     // it serves them under /pictures

// An empty data folder of its own for each game: an earlier one may still be writing.
void UseNewDataFolder();

// Frames at 60 a second until it holds; false after the real time given, which a busy machine may need.
bool RunUntil(std::function<bool()> holds, double seconds = 120);
void RunFor(double seconds);
