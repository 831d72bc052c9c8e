import { type ReactNode, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { findMe } from '#/community/profile/page';
import { BlockedSheet } from '#/community/settings/BlockedSheet';
import { DeleteSheet } from '#/community/settings/DeleteSheet';
import {
  COMMENTS,
  GUIDELINES,
  labelOf,
  MESSAGES,
  NOTICES,
  RESTS,
  versionLine,
} from '#/community/settings/settingTexts';
import { useChoices } from '#/community/settings/useChoices';
import { Avatar } from '#/core/Avatar';
import { type AccountRecord, useAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { type Ask, Confirm } from '#/core/Confirm';
import { Icon, type IconName } from '#/core/Icon';
import { useKept } from '#/core/kept';
import { phone } from '#/core/keys';
import { Card, H, Press, useUi } from '#/core/kit';
import type { GoTo, ScreenProps } from '#/core/navigation';
import { Page } from '#/core/Page';
import { Switch } from '#/core/Switch';
import { hasBackend } from '#/core/settings';
import { BottomSheet } from '#/core/sheets';
import { signOut } from '#/core/signOut';
import { size, themed, toggleTheme, useTheme } from '#/core/theme';
import { Toast, useToast } from '#/core/toast';
import { openNotifySetup } from '#/notices/setup';
import { buildTime } from '#/platform/device';
import { files } from '#/platform/files';
import { shareText } from '#/platform/share';

/** All that a member decides about their account, their videos and this phone. */
export function SettingsScreen({ goTo }: Pick<ScreenProps<'settings'>, 'goTo'>) {
  const { colors } = useTheme();
  const [account, ready] = useAccount();
  if (hasBackend && !ready)
    return <ActivityIndicator color={colors.primary} aria-label="Loading" style={{ marginTop: 60 }} />;
  if (account && hasBackend) return <Settings account={account} goTo={goTo} />;
  return (
    <Page>
      <H>Settings and privacy</H>
      <Card>
        <Row
          icon="person-circle-outline"
          label="Sign in"
          onPress={() => goTo('more', { section: 'member' })}
        />
        <Row icon="help-buoy-outline" label="Help center" onPress={() => goTo('more', { section: 'help' })} />
      </Card>
    </Page>
  );
}

interface Choice {
  title: string;
  options: { key: string; label: string }[];
  value: string;
  pick(key: string): void;
}
type Open = Choice | 'guidelines' | 'blocked' | 'delete';

function Settings({ account, goTo }: { account: AccountRecord; goTo: GoTo }) {
  const styles = useStyles();
  const ui = useUi();
  const { dark } = useTheme();
  const [open, setOpen] = useState<Open | null>(null);
  const [asking, setAsking] = useState<Ask | null>(null);
  const [notice, say] = useToast(2500);
  const [muted, setMuted] = useKept(phone.feedMuted);
  const [saver, setSaver] = useKept(phone.feedSaver);
  const [rest, setRest] = useKept(phone.feedRest);
  const close = () => setOpen(null);
  const [profile, save] = useChoices(account.profile, say);
  const prefs = profile.notify_prefs ?? {};
  const free = async () => say((await files.clearCache()) ? 'Space freed up' : 'Nothing to clear');
  const leave = () => quietly(() => signOut().finally(() => goTo('home')));

  return (
    <View style={styles.screen}>
      <Page>
        <H>Settings and privacy</H>
        <Section title="Account">
          <Press onPress={() => goTo('profile', { edit: true })} style={styles.me} held={ui.pressed}>
            <Avatar path={profile.avatar_path} name={profile.name} size={52} />
            <View style={styles.fill}>
              <Text style={ui.strong}>{profile.name}</Text>
              <Text style={ui.mute}>
                {profile.username ? `@${profile.username}` : 'Choose a @username'} · Edit profile
              </Text>
            </View>
          </Press>
          <Row icon="person-circle-outline" label="My profile page" onPress={() => goTo('profile')} />
          <Row
            icon="share-social-outline"
            label="Share profile"
            onPress={() => quietly(() => shareText(findMe(profile, ' 🙌')))}
          />
        </Section>
        <Section title="Privacy">
          <Switch
            icon="lock-closed-outline"
            label="Private account"
            note="Only people who follow you can see your photos and videos."
            on={profile.is_private === true}
            onChange={(is_private) => save({ is_private })}
          />
          <Switch
            icon="heart-outline"
            label="Show my liked videos"
            note="Let others see the videos you reacted to."
            on={profile.show_liked === true}
            onChange={(show_liked) => save({ show_liked })}
          />
          <Switch
            icon="download-outline"
            label="Allow downloads of my videos"
            on={profile.allow_downloads !== false}
            onChange={(allow_downloads) => save({ allow_downloads })}
          />
          <Row icon="ban-outline" label="Blocked accounts" onPress={() => setOpen('blocked')} />
        </Section>
        <Section title="Interactions">
          <Row
            icon="chatbubble-ellipses-outline"
            label="Who can comment"
            value={labelOf(COMMENTS, profile.allow_comments)}
            onPress={() =>
              setOpen({
                title: 'Who can comment on your videos',
                options: COMMENTS,
                value: profile.allow_comments ?? 'everyone',
                pick: (allow_comments) => save({ allow_comments }),
              })
            }
          />
          <Row
            icon="paper-plane-outline"
            label="Who can message you"
            value={labelOf(MESSAGES, profile.allow_messages)}
            onPress={() =>
              setOpen({
                title: 'Who can send you messages in Didaru Zodevod',
                options: MESSAGES,
                value: profile.allow_messages ?? 'everyone',
                pick: (allow_messages) => save({ allow_messages }),
              })
            }
          />
        </Section>
        <Section title="Notifications">
          <Row
            icon="notifications-outline"
            label="Turn on pop-up notifications"
            note="Make notifications appear at the top of your screen"
            onPress={openNotifySetup}
          />
          {NOTICES.map(({ key, label, icon }) => (
            <Switch
              key={key}
              icon={icon}
              label={label}
              on={prefs[key] !== false}
              onChange={(on) => save({ notify_prefs: { [key]: on } })}
            />
          ))}
        </Section>
        <Section title="Content and display">
          <Switch icon={dark ? 'moon' : 'sunny-outline'} label="Dark mode" on={dark} onChange={toggleTheme} />
          <Switch
            icon="volume-mute-outline"
            label="Start videos muted"
            on={muted === 1}
            onChange={(on) => quietly(() => setMuted(on ? 1 : 0))}
          />
          <Switch
            icon="cellular-outline"
            label="Data Saver"
            note="Loads one video at a time, to use less mobile data."
            on={saver === 1}
            onChange={(on) => quietly(() => setSaver(on ? 1 : 0))}
          />
        </Section>
        <Section title="Time and well-being">
          <Row
            icon="leaf-outline"
            label="Rest reminder"
            value={labelOf(RESTS, String(rest))}
            onPress={() =>
              setOpen({
                title: 'Remind me to take a break from videos',
                options: RESTS,
                value: String(rest),
                pick: (minutes) => quietly(() => setRest(Number(minutes))),
              })
            }
          />
        </Section>
        <Section title="Cache">
          <Row
            icon="trash-bin-outline"
            label="Free up space"
            note="Removes saved copies of videos and pictures. Your posts stay."
            onPress={() => quietly(free)}
          />
        </Section>
        <Section title="Support and about">
          <Row
            icon="help-buoy-outline"
            label="Help center"
            onPress={() => goTo('more', { section: 'help' })}
          />
          <Row icon="sparkles-outline" label="Ask Veyla for help" onPress={() => goTo('ask')} />
          <Row
            icon="shield-checkmark-outline"
            label="Community guidelines"
            onPress={() => setOpen('guidelines')}
          />
        </Section>
        <Section title="Login">
          <Row icon="trash-outline" label="Delete my account" danger onPress={() => setOpen('delete')} />
          <Row
            icon="log-out-outline"
            label="Log out"
            danger
            onPress={() => setAsking({ title: 'Log out?', yes: 'Log out', danger: true, fn: leave })}
          />
        </Section>
        <Text style={styles.foot}>Halvo Orvane Fellowship · Didaru Zodevod</Text>
        <Text style={styles.foot}>{versionLine(buildTime())}</Text>
      </Page>
      <Toast text={notice} />
      <Confirm ask={asking} onClose={() => setAsking(null)} />
      {open === 'blocked' && <BlockedSheet me={account.user.id} onClose={close} />}
      {open === 'delete' && (
        <DeleteSheet
          onClose={close}
          onGone={() => {
            close();
            goTo('home');
          }}
        />
      )}
      {open === 'guidelines' && (
        <BottomSheet title="Community guidelines" onClose={close}>
          <Text style={ui.body}>{GUIDELINES}</Text>
        </BottomSheet>
      )}
      {typeof open === 'object' && open && <ChoiceSheet {...open} onClose={close} />}
    </View>
  );
}

function ChoiceSheet({ title, options, value, pick, onClose }: Choice & { onClose(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <BottomSheet title={title} onClose={onClose}>
      <View role="radiogroup" aria-label={title}>
        {options.map(({ key, label }) => (
          <Press
            key={key}
            role="radio"
            aria-checked={key === value}
            onPress={() => {
              pick(key);
              onClose();
            }}
            style={styles.option}
          >
            <Icon
              name={key === value ? 'radio-button-on' : 'radio-button-off'}
              size={22}
              color={key === value ? colors.live : colors.mute}
            />
            <Text style={ui.body}>{label}</Text>
          </Press>
        ))}
      </View>
    </BottomSheet>
  );
}

function Section({ title, children }: { title: string; children: ReactNode }) {
  const styles = useStyles();
  return (
    <View style={styles.section}>
      <Text role="heading" style={styles.heading}>
        {title}
      </Text>
      <Card style={styles.card}>{children}</Card>
    </View>
  );
}

interface RowProps {
  icon: IconName;
  label: string;
  note?: string;
  value?: string;
  danger?: boolean;
  onPress(): void;
}

function Row({ icon, label, note, value, danger, onPress }: RowProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const color = danger ? colors.danger : colors.primary;
  return (
    <Press onPress={onPress} style={styles.row} held={styles.held}>
      <Icon name={icon} size={21} color={color} />
      <View style={styles.fill}>
        <Text style={[ui.body, danger && { color }]}>{label}</Text>
        {note && <Text style={ui.mute}>{note}</Text>}
      </View>
      {value && <Text style={[ui.mute, styles.value]}>{value}</Text>}
      <Icon name="chevron-forward" size={16} color={colors.mute} />
    </Press>
  );
}

const useStyles = themed(({ colors }) => ({
  screen: { flex: 1 },
  fill: { flex: 1 },
  section: { gap: 6 },
  heading: { color: colors.mute, fontSize: size.small, fontWeight: '800', letterSpacing: 0.6 },
  card: { gap: 0, paddingVertical: 6 },
  me: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 52, paddingVertical: 6 },
  held: { opacity: 0.6 },
  value: { maxWidth: '40%', textAlign: 'right' },
  option: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 48 },
  foot: { color: colors.mute, fontSize: size.small, textAlign: 'center' },
}));
