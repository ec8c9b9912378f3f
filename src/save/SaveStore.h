// The base of the stores of the player's progress. Each store keeps one record in one file of its own and
// writes it whole with every change; a kill or a loss of power at any moment leaves the old or the new file.
//
//     ReadWriteDataPlayerCurrency::Instance().ChangeGem(-30, true);
//
// A value that shall come back from the cloud stands in CloudRecords.h and Backup.cpp, too.
//
// They are made by SaveStores::Open and live as long as the program. Getters that ask the file again hand out
// copies, since the record may change under them.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/base/Math.h"
#include "runtime/scene/Event.h"
#include "runtime/storage/ObjectStream.h"

namespace varnholt {

class SaveFile : public CustomComponent {
public:
    void SaveDefaultData();  // a new player's record, if there is no file
    // Takes over what the file holds if it changed since it was last read or written here; getters that
    // answer from the file call this first. A damaged file is kept under another name and written anew.
    void Load();
    // Why a file that is there can't be read: then nobody plays, so that nothing is written over it.
    const std::string& ReadFault() const { return readFault; }
    // A write that fails never holds up the game. It is tried again with the next save of any store, the last
    // of which comes when the program ends.
    void SaveAll();

protected:
    explicit SaveFile(std::string_view name);

    virtual std::string Write() const = 0;
    virtual void Read(std::string_view bytes) = 0;  // all or, with a DataError, nothing
    virtual void BeginAnew() = 0;
    // Adds what the record lacks and brings impossible values back into their range: after reading and after
    // a restore, since both may hold anything.
    virtual void Mend() {}

    void SaveRestored();

private:
    std::string Take();  // answers what is wrong with the file, if anything is
    void WriteUnsaved();

    const std::string path;
    std::uint64_t seen = 0;  // the file's version when it was last read or written here
    bool isUnsaved = false;  // the record holds what the file lacks
    std::string readFault;
};

// Beside the stores. Tells the player when progress can't be kept: once, however many stores there are.
class SaveWarning : public CustomComponent {
public:
    void Tell(std::string_view fault);

private:
    bool isTold = false;
};

template <class Store, class Record>
class SaveStore : public SaveFile {
public:
    static Store& Instance() { return *instance; }  // raises MissingReference before SaveStores::Open

    const Record& Data() const { return data; }

protected:
    SaveStore() : SaveFile(Store::DB_NAME) {}

    void OnCreate() override {
        instance = static_cast<Store*>(this);
        SaveDefaultData();
        Load();
    }
    Record& Reloaded() {  // for getters that answer what the file holds
        Load();
        return data;
    }
    virtual Record NewPlayer() const = 0;  // Mend adds what is the same for everybody

    Record data;

private:
    std::string Write() const override { return ObjectStream::Write(data); }
    void Read(std::string_view bytes) override { data = ObjectStream::Read<Record>(bytes); }
    void BeginAnew() override {
        data = NewPlayer();
        Mend();
    }

    static inline Ref<Store> instance;
};

}  // namespace varnholt
