import { Text, View } from 'react-native';
import { suggestedTexts } from '#/account/finish';
import { Note } from '#/account/Note';
import { useOwnPicture } from '#/account/picture';
import { Avatar } from '#/core/Avatar';
import type { AccountRecord } from '#/core/account';
import { Icon } from '#/core/Icon';
import { Button, Field, Press, useUi } from '#/core/kit';
import { ease } from '#/core/motion';
import { themed, useTheme } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { type Ramp, ramp } from '#/platform/moving.types';
import { LIMITS, useProfileForm } from '#/social/profileForm';
import { UsernameField } from '#/social/UsernameField';

interface Props {
  account: AccountRecord;
  /** Called when everything has been stored. */
  onDone(): void;
}

/** The profile of a member who came in with Google. */
export function GoogleProfileStep({ account, onDone }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { user, profile } = account;
  const form = useProfileForm(account, { suggested: suggestedTexts(account), knowsOwn: false });
  const { text, input, problemOf } = form;
  const picture = useOwnPicture(user.id);
  const hasPicture = Boolean(picture.uri || profile.avatar_path);

  return (
    <View style={styles.column}>
      <View style={styles.picture}>
        <Press
          aria-label="Add a profile picture"
          disabled={picture.saving}
          onPress={() => picture.choose(false)}
          style={styles.ring}
        >
          <Avatar
            uri={picture.uri}
            path={profile.avatar_path}
            name={text('name') || profile.name}
            size={92}
          />
          <Badge inviting={!hasPicture} />
        </Press>
        <Text style={ui.mute}>
          {picture.saving
            ? 'Saving your picture…'
            : hasPicture
              ? 'Tap to change your picture'
              : 'Tap + to add your picture'}
        </Text>
        <Note text={picture.error} />
      </View>
      <Field
        label="Full name"
        placeholder="Your name, as the church knows you"
        autoComplete="name"
        autoCapitalize="words"
        {...input('name')}
      />
      <Note text={problemOf('name')} />
      <UsernameField
        label="Username"
        username={form.username}
        problem={problemOf('username')}
        {...input('username')}
      />
      <Field
        label="Phone number"
        placeholder="07..."
        autoComplete="tel"
        inputMode="tel"
        {...input('phone')}
      />
      <View style={styles.email}>
        <Text style={ui.label}>Email</Text>
        <View style={styles.locked}>
          <Icon name="lock-closed" size={16} color={colors.mute} />
          <Text numberOfLines={1} style={[ui.body, styles.address]}>
            {user.email}
          </Text>
        </View>
      </View>
      <Field
        label={`Bio (${LIMITS.bio - text('bio').length} letters left)`}
        placeholder="A line about you: your ministry, your Orvane Community…"
        multiline
        {...input('bio')}
      />
      <Field
        label="Life verse"
        placeholder="e.g. Psalm 45:1 My heart is overflowing…"
        multiline
        {...input('life_verse')}
      />
      <Note text={form.error} />
      <Button
        title={form.busy ? 'Saving…' : 'Save and continue'}
        busy={form.busy}
        onPress={async () => {
          if (await form.save()) onDone();
        }}
        style={styles.main}
      />
    </View>
  );
}

const PULSE = [
  { to: 1, ms: 900, ease: ease.quadOut },
  { to: 0, ms: 0, wait: 500 },
];
const FADE = ramp(0.7, 0);
const SPREAD = ramp(1, 2.1);
const SWELL: Ramp = [
  [0, 1],
  [0.25, 1.15],
  [0.5, 1],
  [1, 1],
];

/** The sign at the picture's edge, which draws the eye while there is no picture. */
function Badge({ inviting }: { inviting: boolean }) {
  const styles = useStyles();
  if (!inviting)
    return (
      <View style={[styles.badge, styles.sign]}>
        <Icon name="pencil" size={15} color="#1B0320" />
      </View>
    );
  return (
    <View style={styles.badge}>
      <Moving steps={PULSE} repeat opacity={FADE} scale={SPREAD} style={styles.wave} />
      <Moving steps={PULSE} repeat scale={SWELL} style={styles.sign}>
        <Icon name="add" size={22} color="#1B0320" />
      </Moving>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  column: { gap: 14 },
  picture: { alignItems: 'center', gap: 10 },
  ring: { padding: 5, borderWidth: 2, borderColor: colors.gold, borderRadius: 53 },
  badge: { position: 'absolute', right: 0, bottom: 0, width: 32, height: 32 },
  wave: { position: 'absolute', width: 32, height: 32, borderRadius: 16, backgroundColor: colors.gold },
  sign: {
    width: 32,
    height: 32,
    borderRadius: 16,
    borderWidth: 2,
    borderColor: colors.card,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.gold,
  },
  email: { gap: 8 },
  locked: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 50,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderColor: colors.line,
    borderRadius: 14,
  },
  address: { flex: 1 },
  main: { alignSelf: 'stretch', minHeight: 52 },
}));
