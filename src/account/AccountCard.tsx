import { useState } from 'react';
import { Text, View } from 'react-native';
import { EditProfile } from '#/account/EditProfile';
import { Note } from '#/account/Note';
import { PhotoPicker } from '#/account/PhotoPicker';
import { useOwnPicture } from '#/account/picture';
import type { AccountRecord } from '#/core/account';
import { quietly } from '#/core/async';
import { Icon } from '#/core/Icon';
import { Button, Card, Press, useUi } from '#/core/kit';
import { useGoTo } from '#/core/navigation';
import { signOut } from '#/core/signOut';
import { radius, size, themed, useTheme } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';

interface Props {
  account: AccountRecord;
  startEditing: boolean;
  onLeave(): void;
}

/** What a signed-in member sees in place of the sign-in form. */
export function AccountCard({ account, startEditing, onLeave }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { user, profile } = account;
  const goTo = useGoTo();
  const picture = useOwnPicture(user.id);
  const [editing, setEditing] = useState(startEditing);
  const [saved, setSaved] = useState(false);
  const leavePhone = () => {
    // All screens are built anew then, and this one would show its menu in place of the form.
    goTo('more', { section: 'member' });
    quietly(signOut);
  };

  return (
    <View style={styles.column}>
      <Card>
        <PhotoPicker
          uri={picture.uri}
          path={profile.avatar_path}
          name={profile.name}
          busy={picture.saving}
          onPick={picture.choose}
        />
        <Note text={picture.error} />
      </Card>
      {editing ? (
        <EditProfile
          account={account}
          onLeave={onLeave}
          onDone={(stored) => {
            setEditing(false);
            setSaved(stored);
          }}
        />
      ) : (
        <Card>
          <View style={styles.head}>
            <Text style={[ui.mute, styles.grow]}>Signed in</Text>
            <Press
              aria-label="Edit profile"
              onPress={() => {
                setSaved(false);
                setEditing(true);
              }}
              style={styles.pill}
              held={ui.pressed}
            >
              <Icon name="create-outline" size={17} color={colors.link} />
              <Text style={styles.pillText}>Edit profile</Text>
            </Press>
          </View>
          <VerifiedName
            name={profile.name}
            verified={profile.is_verified}
            numberOfLines={3}
            size={24}
            style={styles.name}
          />
          <Text style={styles.username}>
            {profile.username ? `@${profile.username}` : 'Choose a @username: tap Edit profile.'}
          </Text>
          <Text style={[ui.body, styles.bio]}>
            {profile.bio || 'No bio yet. Tap Edit profile to add one.'}
          </Text>
          <Text style={ui.body}>{user.email}</Text>
          {profile.phone ? <Text style={ui.body}>{profile.phone}</Text> : null}
          {profile.is_admin && (
            <Text style={ui.mute}>
              Church leader: you can add events, teachings (audio and books), post announcements, and remove
              any chat message or community post.
            </Text>
          )}
          {saved && <Note good text="Saved. Your new details show in the chat and meetings." />}
        </Card>
      )}
      <Button title="Open my profile page" onPress={() => goTo('profile')} style={styles.wide} />
      <Button title="Sign out" outline onPress={leavePhone} style={styles.wide} />
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  column: { gap: 16 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  grow: { flex: 1 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    minHeight: 44,
    paddingHorizontal: 16,
    borderRadius: radius.pill,
    backgroundColor: colors.raised,
    ...soft.up(2),
  },
  pillText: { color: colors.link, fontSize: 14, fontWeight: '700' },
  name: { color: colors.ink, fontSize: size.big, lineHeight: 30, fontWeight: '800' },
  username: { color: colors.link, fontSize: size.body, lineHeight: 21, fontWeight: '700' },
  bio: { fontStyle: 'italic' },
  wide: { alignSelf: 'stretch', minHeight: 52 },
}));
