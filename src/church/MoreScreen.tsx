import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { Account } from '#/account/Account';
import { Member } from '#/account/Member';
import { useAccount } from '#/core/account';
import { Icon, type IconName } from '#/core/Icon';
import { Card, Empty, H, Page, Press, useUi } from '#/core/kit';
import { type ScreenProps, useBackLayer } from '#/core/navigation';
import type { MoreTarget } from '#/core/places';
import { online } from '#/core/settings';
import { themed, useTheme } from '#/core/theme';

const SECTIONS: { key: string; title: string; icon: IconName }[] = [
  { key: 'member', title: 'My profile', icon: 'person-circle' },
  { key: 'prayer', title: 'Prayer wall', icon: 'heart-circle' },
  { key: 'ministries', title: 'Serving & ministries', icon: 'people' },
  { key: 'events', title: 'Events', icon: 'calendar' },
  { key: 'help', title: 'Help center', icon: 'help-buoy' },
];

export function Back({ onPress, label = 'More' }: { onPress(): void; label?: string }) {
  const styles = useStyles();
  return (
    <Press onPress={onPress} style={styles.back}>
      <Text style={styles.backText}>‹ {label}</Text>
    </Press>
  );
}

export function MoreScreen({ target, goTo, goBack }: ScreenProps<'more'>) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [account] = useAccount();
  const section = target?.section;
  // A section opened from the menu leads back to it, one opened from elsewhere to where one was.
  const [fromMenu, setFromMenu] = useState(false);
  const toMenu = () => {
    setFromMenu(false);
    goTo('more');
  };
  useBackLayer(section !== undefined && fromMenu, toMenu);

  if (section === undefined) {
    return (
      <Page>
        <H>More</H>
        {SECTIONS.map(({ key, title, icon }) => (
          <Card
            key={key}
            onPress={() => {
              setFromMenu(true);
              goTo('more', { section: key });
            }}
            style={styles.row}
          >
            <Icon name={icon} size={24} color={colors.primary} />
            <View style={styles.words}>
              <Text style={ui.strong}>{title}</Text>
              <Text style={ui.mute}>
                {key === 'member' ? (account?.profile.name ?? 'Sign in') : 'Coming soon'}
              </Text>
            </View>
          </Card>
        ))}
      </Page>
    );
  }
  const title = SECTIONS.find(({ key }) => key === section)?.title ?? 'More';
  return (
    <Page>
      <View style={styles.section}>
        <Back onPress={fromMenu ? toMenu : goBack} label={fromMenu ? 'More' : 'Back'} />
        <H>{title}</H>
        {section === 'member' ? (
          <MemberSection target={target} />
        ) : (
          <Empty title="Coming soon" text="We’re still building this part of the app." />
        )}
      </View>
    </Page>
  );
}

function MemberSection({ target }: { target?: MoreTarget | null }): ReactNode {
  if (!online) return <Member />;
  const mode = target?.mode ?? 'in';
  return <Account key={mode} startMode={mode} startEditing={target?.edit === true} />;
}

const useStyles = themed(({ colors }) => ({
  back: {
    alignSelf: 'flex-start',
    justifyContent: 'center',
    minHeight: 44,
    marginBottom: -16,
    paddingRight: 20,
  },
  backText: { color: colors.link, fontSize: 16, fontWeight: '700' },
  // Fields as wide as a desk's screen are hard to read.
  section: { alignSelf: 'center', width: '100%', maxWidth: 620, gap: 12 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  words: { flex: 1, gap: 2 },
}));
