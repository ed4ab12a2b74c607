#pragma once
// What the server hears of a win mustn't be more than the record knows of it, should the app end in between:
//
//     const AfterSaving news;  // all that is said until its end goes out then
//     LevelManager::CompleteLevel(...);
//     DataManager::Instance().SaveData_Server();
namespace talmo {

class AfterSaving {
public:
    AfterSaving();
    ~AfterSaving();
    AfterSaving(const AfterSaving&) = delete;
};

}  // namespace talmo
