#pragma once
#include "local/Server/Realm.h"

// The built-in server's posts and likes.
namespace Local::Feed {

// Other players' posts: first those that are new since the cursor, then ever older ones, then all over again.
Json List(Call& call);
Json History(Call& call);
Json TopPosts(Call& call);
Json Create(Call& call);
Json Like(Call& call);
Json Fill(Call& call);

}
