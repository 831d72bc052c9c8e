import { ScrollView, Text, View } from 'react-native';
import { accentOf, ON_GOLD } from '#/bible/constants';
import { CREDITS } from '#/bible/credits';
import { ReaderSheet } from '#/bible/reader/ReaderSheet';
import { useReader, useReaderState } from '#/bible/reader/reader';
import { PRINTED_INTERLINEAR, WORD_DATA } from '#/bible/sources';
import { isInBuild } from '#/bible/text';
import { Kicker } from '#/bible/widgets/Kicker';
import { VERSIONS, type Version } from '#/core/books';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { GOLD, themed, useTheme } from '#/core/theme';
import { textLink } from '#/platform/focus';
import { openBrowser } from '#/platform/links';

export function VersionsSheet() {
  const styles = useStyles();
  const ui = useUi();
  const { colors, dark } = useTheme();
  const { setPanel } = useReader();
  const open = useReaderState((now) => now.panel === 'versions');
  return (
    <ReaderSheet visible={open} tall onClose={() => setPanel(null)}>
      <View style={styles.head}>
        <Kicker acc={accentOf(dark)} text="TRANSLATIONS" />
        <Text style={styles.title}>Choose a version</Text>
      </View>
      <ScrollView style={styles.scroll} contentContainerStyle={styles.list}>
        {VERSIONS.map((version) => (
          <VersionCard key={version.code} version={version} />
        ))}
        <Press onPress={() => setPanel('about')} style={styles.card} held={ui.pressed}>
          <View style={styles.badge}>
            {/* A line that begins with a Hebrew letter would run from the right. */}
            <Text style={styles.code}>{'\u200Eא Ω'}</Text>
          </View>
          <Text style={[styles.name, styles.names]}>About the Hebrew & Greek</Text>
          <Icon name="arrow-forward" size={18} color={colors.mute} />
        </Press>
      </ScrollView>
    </ReaderSheet>
  );
}

function availability({ code, remote }: Version): string {
  if (remote) return 'Works offline once opened';
  return isInBuild(code) ? 'Works offline · public domain' : 'Not available in this build';
}

function VersionCard({ version }: { version: Version }) {
  const styles = useStyles();
  const ui = useUi();
  const { dark } = useTheme();
  const { code, name } = version;
  const { setVersion } = useReader();
  const current = useReaderState((now) => now.version === code);
  return (
    <Press
      aria-pressed={current}
      onPress={() => setVersion(code)}
      style={[styles.card, current && styles.current]}
      held={ui.pressed}
    >
      <View style={[styles.badge, current && styles.filled]}>
        <Text style={[styles.code, current && { color: ON_GOLD }]}>{code}</Text>
      </View>
      <View style={styles.names}>
        <Text style={styles.name}>{name}</Text>
        <Text style={ui.mute}>{availability(version)}</Text>
      </View>
      {current && <Icon name="checkmark-circle" size={22} color={accentOf(dark)} />}
    </Press>
  );
}

/** What the two views of the reader are. */
export function AboutSheet() {
  const styles = useStyles();
  const ui = useUi();
  const { colors, dark } = useTheme();
  const { setPanel } = useReader();
  const open = useReaderState((now) => now.panel === 'about');
  const accent = accentOf(dark);
  return (
    <ReaderSheet visible={open} onClose={() => setPanel(null)}>
      <ScrollView style={styles.scroll} contentContainerStyle={styles.about}>
        <Kicker acc={accentOf(dark)} text="THE BIBLE IN THIS APP" />
        <Text style={ui.body}>
          <Text style={styles.strong}>English</Text>
          {` — ${VERSIONS.length} versions, from the King James Version to the Amplified Bible. Choose one by tapping the English switch again.`}
        </Text>
        <Text style={ui.body}>
          <Text style={styles.strong}>Interlinear Hebrew & Greek</Text>
          {
            ' — the original words with the English meaning under each one, so you can study the original languages even while you are still learning them. Old Testament in Hebrew (Leningrad Codex), New Testament in Greek (Textus Receptus, the Greek text the KJV translators used).'
          }
        </Text>
        <Text style={ui.mute}>
          {`Tap a word to see its dictionary form, Strong's number, grammar and meaning. Word-by-word data: ${WORD_DATA} (CC BY 4.0).`}
        </Text>
        <View style={[styles.recommended, { borderColor: accent }]}>
          <View style={styles.sign}>
            <Icon name="book" size={26} color={accent} />
            <Icon name="add" size={14} color={colors.card} style={styles.cross} />
          </View>
          <View style={styles.names}>
            <Text style={ui.strong}>Recommended for deeper study</Text>
            <Text style={ui.mute}>{PRINTED_INTERLINEAR}</Text>
          </View>
        </View>
        <Kicker acc={accent} text="SOURCES" />
        {CREDITS.map(({ what, text, link }) => (
          <Text key={what} style={ui.mute}>
            <Text style={styles.strong}>{what}</Text>
            {` — ${text} `}
            {link && (
              <Text style={styles.link} {...textLink(() => openBrowser(`https://${link}`))}>
                {link}
              </Text>
            )}
          </Text>
        ))}
      </ScrollView>
    </ReaderSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  head: { gap: 2, paddingBottom: 12 },
  title: { color: colors.ink, fontSize: 21, lineHeight: 28, fontWeight: '800' },
  scroll: { flexShrink: 1 },
  list: { gap: 10, paddingVertical: 2 },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 13,
    minHeight: 64,
    paddingHorizontal: 13,
    paddingVertical: 9,
    borderWidth: 1,
    borderColor: colors.line,
    borderRadius: 18,
    backgroundColor: colors.raised,
  },
  current: { borderColor: GOLD },
  badge: {
    width: 56,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: colors.bg,
  },
  filled: { backgroundColor: GOLD },
  code: { color: colors.ink, fontSize: 14, lineHeight: 19, fontWeight: '800' },
  names: { flex: 1, minWidth: 0 },
  name: { color: colors.ink, fontSize: 15, lineHeight: 21, fontWeight: '700' },
  about: { gap: 14 },
  strong: { fontWeight: '800' },
  link: { textDecorationLine: 'underline' },
  recommended: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    padding: 15,
    borderWidth: 1.5,
    borderRadius: 18,
  },
  sign: { width: 30, alignItems: 'center' },
  cross: { position: 'absolute', top: 4 },
}));
