import { useContext, useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { Account } from '#/account/Account';
import { Member } from '#/account/Member';
import { type MenuRow, menuFor, titleOf } from '#/church/menu';
import { SECTIONS } from '#/church/sections';
import { Icon } from '#/core/Icon';
import { Button, Card, Empty, H, Press, useUi } from '#/core/kit';
import { Lazily } from '#/core/Lazily';
import { closeTopLayer, type Move, MoveContext, type ScreenProps } from '#/core/navigation';
import { Page } from '#/core/Page';
import type { MoreTarget } from '#/core/places';
import { Switch } from '#/core/Switch';
import { hasBackend } from '#/core/settings';
import { type Standing, useStanding } from '#/core/standing';
import { GOLD, size, themed, toggleTheme, useTheme } from '#/core/theme';

/** The hub of church life: a menu, and the sections that have no screen of their own. */
export function MoreScreen({ target, goTo, goBack }: ScreenProps<'more'>) {
  const styles = useStyles();
  const standing = useStanding();
  const { account } = standing;
  const move = useContext(MoveContext);
  /** What was chosen here since the member came: a section of the menu, or its plain page. */
  const [chosen, choose] = useState<{ since: Move | null; section?: string; plain?: true }>({ since: null });
  const here = chosen.since === move ? chosen : null;
  const sent = target?.section === 'prayer' && target.tab === 'private' ? 'request' : target?.section;
  const section = here?.section ?? sent;
  const after = section === 'member' && account ? target?.after : undefined;
  useEffect(() => {
    if (after) goTo('more', { section: after });
  }, [after]);

  if (!section) {
    const open = ({ key, screen }: MenuRow) => {
      if (screen) goTo(screen);
      else if (key === 'member' && account) goTo('profile');
      else choose({ since: move, section: key });
    };
    return <Menu standing={standing} onOpen={open} />;
  }
  const leave = here?.section ? () => choose({ since: null }) : goBack;
  // The account's forms ask before what was typed is lost, as they do for the phone's own button.
  const back = section === 'member' ? () => closeTopLayer() || leave() : leave;
  const page = SECTIONS[section];
  const props = { goTo, target, standing, leave };
  const plain = page?.plain && (!account || here?.plain);
  const turn = (to?: true) => choose({ since: move, section: here?.section, plain: to });
  if (page?.full && account && !plain) {
    const full = { ...props, account, onBack: leave, onList: () => turn(true) };
    return <Lazily key={section} load={page.load} props={full} />;
  }
  return (
    <Page key={section}>
      <View style={styles.section}>
        <Back onPress={back} label={here?.section ? 'More' : 'Back'} />
        <H>{titleOf(section)}</H>
        {section === 'member' ? (
          <MemberSection target={target} onLeave={leave} />
        ) : page ? (
          <>
            {plain && account && <Button title={page.plain!.back} onPress={() => turn()} />}
            {(plain || !page.full) && <Lazily load={(page.plain ?? page).load} props={props} />}
          </>
        ) : (
          <Empty title="Coming soon" text="We’re still building this part of the app." />
        )}
      </View>
    </Page>
  );
}

function Menu({ standing, onOpen }: { standing: Standing; onOpen(row: MenuRow): void }) {
  return (
    <Page>
      <H>More</H>
      {menuFor(standing).map((row) => (
        <Row key={row.key} row={row} onOpen={onOpen} />
      ))}
      <DarkMode />
    </Page>
  );
}

function Row({ row, onOpen }: { row: MenuRow; onOpen(row: MenuRow): void }) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <Card onPress={() => onOpen(row)} style={styles.row}>
      <View style={styles.tile}>
        <Icon name={row.icon} size={22} color={GOLD} />
      </View>
      <View style={styles.words}>
        <Text style={ui.strong}>{row.title}</Text>
        <Text style={ui.mute}>{row.text}</Text>
      </View>
      <Text aria-hidden style={styles.next}>
        ›
      </Text>
    </Card>
  );
}

function DarkMode() {
  const styles = useStyles();
  const ui = useUi();
  const { dark } = useTheme();
  const sign = (
    <View style={styles.tile}>
      <Icon name={dark ? 'moon' : 'sunny'} size={22} color={GOLD} />
    </View>
  );
  return (
    <View style={[ui.card, { paddingVertical: 8, paddingHorizontal: 14 }]}>
      <Switch label="Dark mode" note={dark ? 'On' : 'Off'} before={sign} on={dark} onChange={toggleTheme} />
    </View>
  );
}

function Back({ onPress, label = 'More' }: { onPress(): void; label?: string }) {
  const styles = useStyles();
  return (
    <Press onPress={onPress} style={styles.back}>
      <Text style={styles.backText}>‹ {label}</Text>
    </Press>
  );
}

interface MemberProps {
  target?: MoreTarget | null;
  onLeave(): void;
}

function MemberSection({ target, onLeave }: MemberProps) {
  if (!hasBackend) return <Member onLeave={onLeave} />;
  const mode = target?.mode ?? 'in';
  return <Account key={mode} startMode={mode} startEditing={target?.edit === true} onLeave={onLeave} />;
}

const useStyles = themed(({ colors }) => ({
  // Fields as wide as a desk's screen are hard to read.
  section: { alignSelf: 'center', width: '100%', maxWidth: 720, gap: 12 },
  back: {
    alignSelf: 'flex-start',
    justifyContent: 'center',
    minHeight: 44,
    marginBottom: -16,
    paddingRight: 20,
  },
  backText: { color: colors.link, fontSize: size.strong, fontWeight: '700' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 14, padding: 14 },
  tile: {
    width: 44,
    height: 44,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#3A0A3E',
  },
  words: { flex: 1, gap: 2 },
  next: { color: colors.mute, fontSize: size.big },
}));
