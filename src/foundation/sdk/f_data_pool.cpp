#include "foundation/sdk/f_data_pool.h"

#include "engine/core/files.h"

namespace talmo {
namespace {

const bool registered = FGenerics::Register<ITerminalService, FDataPool>();

std::filesystem::path DataFile() { return Files::DataFolder() / "data" / "Sdk" / "Data.txt"; }

}  // namespace

FDataPool::FDataPool() {
    Value stored;
    auto text = Files::Read(DataFile());
    if (!text || Json::Parse(*text, stored) || !stored.IsMap()) return;  // starts empty
    for (const auto& [key, value] : stored.Members())
        if (!value.IsNull()) cache_.Set(key, value.AsText());
}

void FDataPool::SaveData() const {
    Value::Map texts;
    for (auto& [key, text] : cache_.Entries()) texts.Entries().emplace_back(std::move(key), std::move(text));
    std::error_code ignored;
    std::filesystem::create_directories(DataFile().parent_path(), ignored);
    if (!Files::Replace(DataFile(), Json::Print(texts))) throw FSdkException("The SDK's data could not be written");
}

void FDataPool::OnPostStop() { Instance().SaveData(); }

}  // namespace talmo
