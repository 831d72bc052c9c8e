import { Comments } from '#/community/comments/Comments';
import { GoLiveSheet } from '#/community/compose/GoLiveSheet';
import { PostComposer } from '#/community/compose/PostComposer';
import type { RenderClip } from '#/community/feed/ClipPager';
import { CreateSheet } from '#/community/feed/CreateSheet';
import { FeedModal } from '#/community/feed/FeedModal';
import { FriendsPage } from '#/community/feed/FriendsPage';
import { LivesSheet } from '#/community/feed/LivesSheet';
import type { Open } from '#/community/feed/layers';
import { mark, setComments } from '#/community/feed/marks';
import { type FeedItem, whose } from '#/community/feed/post';
import { Inbox } from '#/community/inbox/Inbox';
import { SearchPage } from '#/community/search/SearchPage';
import { ShareSheet } from '#/community/share/ShareSheet';
import { SoundPage } from '#/community/sound/SoundPage';
import type { AccountRecord } from '#/core/account';
import { Confirm } from '#/core/Confirm';
import { plainError } from '#/core/errors';
import type { GoTo } from '#/core/navigation';
import { refreshRows } from '#/core/rows';
import { Spoken } from '#/platform/errors';
import type { LiveItem } from '#/social/people/lives';
import { removePost, setSave } from '#/social/posts/data';
import { StoryComposer } from '#/social/stories/StoryComposer';
import { StoryViewer } from '#/social/stories/StoryViewer';

export interface LayersProps {
  open: Open;
  /** Null for a guest. */
  account: AccountRecord | null;
  lives: LiveItem[];
  renderClip: RenderClip;
  goTo: GoTo;
  onOpen(open: Open): void;
  /** Closes what was opened with this record, and nothing later. */
  onClose(open: Open): void;
  say(text: string): void;
  /** Says why something failed, also to who has left the feed. */
  fail(error: unknown): void;
  onSave(post: FeedItem): void;
  onDrop(post: FeedItem): void;
  onOpenPost(id: string): void;
  onPosted(withSound: boolean): void;
  onWatch(live: LiveItem): void;
  onLive(title: string): void;
}

/** The page or sheet over the feed. What it opens takes its place; closing it leads back to the feed. */
export function Layers(props: LayersProps) {
  const { open, account, lives, renderClip, goTo, onOpen, say, fail } = props;
  const me = account?.user.id ?? '';
  const { name = '', avatar_path = null, is_admin: leader = false } = account?.profile ?? {};
  const myCard = { name, avatar_path };
  const close = () => props.onClose(open);
  const toProfile = (id: string) => goTo('profile', { id });
  /** Guests sign in first. */
  const asMember = (kind: 'story-new' | 'golive' | 'friends') => () =>
    account ? onOpen({ kind }) : goTo('more', { section: 'member' });

  switch (open.kind) {
    case 'menu':
      return (
        <CreateSheet
          onVideo={() => onOpen({ kind: 'post' })}
          onStory={asMember('story-new')}
          onLive={asMember('golive')}
          onClose={close}
        />
      );
    case 'lives':
      return (
        <LivesSheet
          me={{ id: me, ...myCard }}
          lives={lives}
          onOpen={(people, i) => onOpen({ kind: 'stories', people, i })}
          onAdd={asMember('story-new')}
          onLive={props.onWatch}
          onGoLive={asMember('golive')}
          onClose={close}
        />
      );
    case 'friends':
      return <FriendsPage onClose={close} onProfile={toProfile} say={say} />;
    case 'golive':
      return <GoLiveSheet name={name} onClose={close} onStart={props.onLive} />;
    case 'story-new':
      return (
        <StoryComposer
          userId={me}
          onClose={close}
          onDone={() => {
            refreshRows(['stories']);
            say('Added to your story ✨');
          }}
        />
      );
    case 'stories':
      return (
        <StoryViewer
          people={open.people}
          start={open.i}
          goesOn
          me={me}
          leader={leader}
          onClose={close}
          onProfile={toProfile}
        />
      );
    case 'share':
      return (
        <ShareSheet
          post={open.post}
          me={me}
          canRemove={open.post.user_id === me || leader}
          onClose={close}
          onSave={() => props.onSave(open.post)}
          onRemove={() => onOpen({ kind: 'confirm', post: open.post })}
          onHide={() => {
            props.onDrop(open.post);
            close();
            say('You will see fewer videos like this');
          }}
          say={say}
          fail={fail}
        />
      );
    case 'confirm':
      return (
        <Confirm
          ask={{
            title: 'Remove this video?',
            text: `It will disappear from Didaru Zodevod and from ${whose(open.post, me)} profile, with its reactions and comments. This cannot be undone.`,
            yes: 'Remove',
            no: 'Keep it',
            danger: true,
            fn: () =>
              removePost(open.post.id).then(
                () => {
                  props.onDrop(open.post);
                  say('Video removed');
                },
                (error) => fail(new Spoken(`The video could not be removed. ${plainError(error)}`)),
              ),
          }}
          onClose={close}
        />
      );
    case 'comments':
      return (
        <Comments
          post={open.post}
          me={me}
          leader={leader}
          myCard={myCard}
          onClose={close}
          onCount={(count) => setComments(open.post.id, count)}
          onProfile={toProfile}
        />
      );
    case 'post':
      return (
        <PostComposer
          videoOnly
          userId={me}
          soundOf={open.soundOf}
          onClose={close}
          onPosted={() => props.onPosted(open.soundOf !== undefined)}
        />
      );
    case 'feed':
      return <FeedModal list={open.list} start={open.i} renderClip={renderClip} onClose={close} />;
    case 'search':
      return (
        <SearchPage
          initial={open.q}
          renderClip={renderClip}
          onClose={close}
          onProfile={toProfile}
          onFriends={asMember('friends')}
          onLive={props.onWatch}
        />
      );
    case 'sound':
      return (
        <SoundPage
          origin={open.origin}
          onClose={close}
          onProfile={toProfile}
          onOpen={(list, i) => onOpen({ kind: 'feed', list, i })}
          onUse={() => onOpen({ kind: 'post', soundOf: open.origin })}
          onSave={(id) =>
            setSave(id, true).then(() => {
              mark(id, { saved: true });
              say('Sound saved to Favourites');
            }, fail)
          }
        />
      );
    case 'inbox':
      return (
        <Inbox
          me={me}
          myCard={myCard}
          startWith={open.start}
          onClose={close}
          onProfile={toProfile}
          onOpenStories={(people, i) => onOpen({ kind: 'stories', people, i })}
          onAddStory={asMember('story-new')}
          onOpenPost={props.onOpenPost}
          onSettings={() => goTo('settings')}
          onMyProfile={() => goTo('profile')}
        />
      );
  }
}
