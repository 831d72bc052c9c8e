import { useState } from 'react';
import { Platform, ScrollView, Text, View } from 'react-native';
import { useMarked } from '#/community/feed/marks';
import type { FeedItem } from '#/community/feed/post';
import { reportPost, savePost } from '#/community/share/data';
import { linksOf, shareWords, storyWords } from '#/community/share/shareTexts';
import { Avatar } from '#/core/Avatar';
import { Icon, type IconName } from '#/core/Icon';
import { IconButton, Press } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { refreshRows, useRows } from '#/core/rows';
import { SearchBox } from '#/core/SearchBox';
import { BottomSheet } from '#/core/sheets';
import { atNight, themed, useTheme } from '#/core/theme';
import { copyText } from '#/platform/clipboard';
import { Spoken } from '#/platform/errors';
import { openUrl } from '#/platform/links';
import { shareText } from '#/platform/share';
import { sendTargets } from '#/social/people/find';
import { sendPostTo } from '#/social/people/messages';
import { usePeople } from '#/social/people/usePeople';
import { postUrl } from '#/social/posts/mediaUrls';
import { addStory } from '#/social/stories/data';

interface RoundProps {
  icon: IconName;
  label: string;
  color?: string;
  ink?: string;
  onPress(): void;
}

function Round({ icon, label, color, ink = '#FFFFFF', onPress }: RoundProps) {
  const styles = useStyles();
  return (
    <Press aria-label={label} onPress={onPress} style={styles.cell} held={styles.held}>
      <View style={[styles.round, color !== undefined && { backgroundColor: color }]}>
        <Icon name={icon} size={25} color={ink} />
      </View>
      <Text
        maxFontSizeMultiplier={1.05}
        numberOfLines={2}
        style={[styles.label, ink !== '#FFFFFF' && { color: ink }]}
      >
        {label}
      </Text>
    </Press>
  );
}

export interface ShareSheetProps {
  post: FeedItem;
  /** The member's id. */
  me: string;
  canRemove: boolean;
  onClose(): void;
  onSave(): void;
  onRemove(): void;
  onHide(): void;
  /** Shows a passing notice, also after the sheet has closed. */
  say(text: string): void;
  /** Says why something failed, also to who has left. */
  fail(error: unknown): void;
}

/** All that can be done with a post: send it to members, share it to other apps, keep it, report it. */
function Sheet({
  post: given,
  me,
  canRemove,
  onClose,
  onSave,
  onRemove,
  onHide,
  say,
  fail,
}: ShareSheetProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const post = useMarked(given);
  const [text, setText] = useState('');
  const found = usePeople(text, useRows(['send targets'], sendTargets));
  const people = { ...found, data: found.data?.filter(({ id }) => id !== me) ?? null };
  const [sent, setSent] = useState<Record<string, 'sending' | 'sent' | undefined>>({});

  const send = async (id: string) => {
    if (sent[id]) return;
    const mark = (state?: 'sending' | 'sent') => setSent((now) => ({ ...now, [id]: state }));
    mark('sending');
    try {
      await sendPostTo(id, post);
      mark('sent');
    } catch {
      mark();
      fail(new Spoken('Could not send'));
    }
  };
  const links = linksOf(post, Platform.OS === 'web');
  const share = () => shareText(shareWords(post));
  const open = (link: string) => async () => {
    if (!(await openUrl(link))) share();
  };
  const copy = () => {
    copyText(postUrl(post.media_path)!);
    say('Link copied');
  };
  const closed = (run: () => unknown) => () => {
    onClose();
    run();
  };
  const toStory = async () => {
    say('Adding to your story…');
    try {
      await addStory(me, null, storyWords(post), '0', null);
      refreshRows(['stories']);
      say('Added to your story ✨');
    } catch {
      fail(new Spoken('Could not add it'));
    }
  };
  const report = () =>
    reportPost(post).then(
      () => say('Thank you. Church leaders will look at it.'),
      () => fail(new Spoken('Could not send the report. Try again.')),
    );

  return (
    <BottomSheet label="Share" onClose={onClose}>
      <View style={styles.head}>
        <SearchBox label="Send to" value={text} onChangeText={setText} style={styles.field} />
        <IconButton icon="close" label="Close" onPress={onClose} style={styles.close} />
      </View>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        style={styles.strip}
        contentContainerStyle={[styles.line, styles.people]}
      >
        {(people.error || !people.data?.length) && (
          <View style={styles.state}>
            <ListState of={people} empty="No one found." />
          </View>
        )}
        {people.data?.map(({ id, name, avatar_path }) => (
          <Press key={id} aria-label={`Send to ${name}`} onPress={() => send(id)} style={styles.cell}>
            <View>
              <Avatar path={avatar_path} name={name} size={54} />
              {sent[id] && (
                <View style={styles.badge}>
                  <Icon
                    name={sent[id] === 'sent' ? 'checkmark' : 'ellipsis-horizontal'}
                    size={13}
                    color={colors.onGold}
                  />
                </View>
              )}
            </View>
            <Text maxFontSizeMultiplier={1.05} numberOfLines={2} style={styles.label}>
              {sent[id] === 'sent' ? 'Sent' : name}
            </Text>
          </Press>
        ))}
      </ScrollView>
      <View style={styles.rule} />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        horizontal
        showsHorizontalScrollIndicator={false}
        style={styles.strip}
        contentContainerStyle={styles.line}
      >
        <Round icon="link" label="Copy link" color="#3B82F6" onPress={copy} />
        <Round icon="logo-whatsapp" label="WhatsApp" color="#25D366" onPress={open(links.whatsapp)} />
        <Round icon="aperture" label="Status" color="#1DAA61" onPress={open(links.whatsapp)} />
        <Round icon="logo-facebook" label="Facebook" color="#1877F2" onPress={open(links.facebook)} />
        <Round icon="logo-twitter" label="X" color="#111111" onPress={open(links.x)} />
        <Round icon="chatbox" label="SMS" color="#22C55E" onPress={open(links.sms)} />
        <Round icon="ellipsis-horizontal" label="More" color="#555555" onPress={share} />
      </ScrollView>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        horizontal
        showsHorizontalScrollIndicator={false}
        style={styles.strip}
        contentContainerStyle={styles.line}
      >
        <Round icon="add-circle-outline" label="Add to Story" onPress={closed(toStory)} />
        <Round
          icon={post.saved ? 'bookmark' : 'bookmark-outline'}
          label={post.saved ? 'Unfavourite' : 'Favourites'}
          onPress={() => {
            onSave();
            onClose();
          }}
        />
        <Round
          icon="arrow-down-circle-outline"
          label="Download"
          onPress={closed(() => savePost(post, me, say))}
        />
        <Round icon="heart-dislike-outline" label="Not interested" onPress={onHide} />
        <Round icon="flag-outline" label="Report" onPress={closed(report)} />
        {canRemove && <Round icon="trash-outline" label="Remove" ink={colors.danger} onPress={onRemove} />}
      </ScrollView>
    </BottomSheet>
  );
}

export const ShareSheet = atNight(Sheet);

const useStyles = themed(({ colors }) => ({
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  field: { flex: 1, minWidth: 0 },
  close: { backgroundColor: colors.raised, boxShadow: 'none' },
  strip: { flexGrow: 0, marginHorizontal: -20 },
  line: { gap: 4, paddingHorizontal: 14 },
  people: { minHeight: 96 },
  // Sentences break into lines here only at a width of their own.
  state: { maxWidth: 290 },
  cell: { width: 74, alignItems: 'center', gap: 6, borderRadius: 14 },
  held: { opacity: 0.7 },
  round: {
    width: 54,
    height: 54,
    borderRadius: 27,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.line,
    backgroundColor: colors.raised,
  },
  label: { color: colors.ink, fontSize: 12, lineHeight: 15.5, textAlign: 'center', fontWeight: '600' },
  badge: {
    position: 'absolute',
    right: -3,
    bottom: -3,
    width: 22,
    height: 22,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.gold,
  },
  rule: { height: 1, backgroundColor: colors.line },
}));
