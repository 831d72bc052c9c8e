import { useState } from 'react';
import { Text, View } from 'react-native';
import { postAnnouncement } from '#/church/data';
import { Heard } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { Button, Card, Input, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { themed, useTheme } from '#/core/theme';
import { useSending, useTyped } from '#/core/typed';
import type { Update } from '#/notices/data';
import { Spoken } from '#/platform/errors';

/** Where leaders write to everybody. */
export function Composer({ onPosted }: { onPosted(update: Update): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [title, setTitle] = useTyped('announcement');
  const [body, setBody] = useTyped('announcement details');
  const [posted, setPosted] = useState(false);
  const post = useSending('announcement', async () => {
    setPosted(false);
    if (!title.trim()) throw new Spoken('Write a short title first.');
    const update = await postAnnouncement(title, body);
    setTitle('');
    setBody('');
    setPosted(true);
    onPosted(update);
  });
  const message = post.error ?? (posted ? 'Posted. Every member has been notified.' : '');
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <Icon name="megaphone" size={20} color={colors.accent} />
        <Text style={ui.strong}>Post an announcement</Text>
      </View>
      <Input
        aria-label="Announcement title"
        placeholder="Title, e.g. Sunday service starts at 9 AM"
        maxLength={LENGTHS.updates.title}
        value={title}
        onChangeText={setTitle}
      />
      <Input
        aria-label="Announcement details"
        placeholder="Details (optional)"
        maxLength={LENGTHS.updates.body}
        multiline
        value={body}
        onChangeText={setBody}
        style={styles.tall}
      />
      {message !== '' && <Heard style={ui.mute}>{message}</Heard>}
      <Button
        title={post.busy ? 'Posting…' : 'Post to everyone'}
        busy={post.busy}
        onPress={() => void post.go()}
      />
    </Card>
  );
}

const useStyles = themed(() => ({
  card: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  tall: { minHeight: 96, textAlignVertical: 'top' },
}));
