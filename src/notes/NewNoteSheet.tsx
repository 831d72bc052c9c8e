import { LinearGradient } from 'expo-linear-gradient';
import { ScrollView, Text, View } from 'react-native';
import { useFaces } from '#/core/fonts';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { GOLD, themed } from '#/core/theme';
import { TemplateSketch } from '#/notes/TemplateSketch';
import { TEMPLATES, type Template } from '#/notes/templates';
import { FitText } from '#/platform/FitText';

interface Look {
  colors: readonly [string, string, ...string[]];
  text: string;
}
const SERMON: Look = { colors: ['#4B1758', '#2A0A33'], text: 'Speaker, points, what God said' };
const LOOKS: Record<string, Look> = {
  blank: { colors: ['#FFD877', GOLD, '#F28C0F'], text: 'A clean page. Write anything.' },
  sermon: SERMON,
  prayer: { colors: ['#2E7D5B', '#1B5E40'], text: 'Request, scripture, updates' },
  study: { colors: ['#2563C9', '#173E8A'], text: 'Scripture, observe, apply, pray' },
  cornell: { colors: ['#B23A48', '#7A1F2E'], text: 'Key words in the margin, notes beside' },
  meeting: { colors: ['#0F766E', '#0B4F4A'], text: 'Agenda, decisions, who does what' },
  list: { colors: ['#6D43D6', '#47279E'], text: 'Things to do, tick them off' },
  journal: { colors: ['#C2410C', '#8A2B06'], text: 'Grateful for, today, a verse' },
};
const lookOf = (template: Template): Look => LOOKS[template.key] ?? SERMON;
const ACROSS = { start: { x: 0, y: 0 }, end: { x: 1, y: 1 } };

interface Props {
  onPick(template: Template): void;
  onClose(): void;
}

/** Starts a note: blank, or from a template that shows how its page is laid out. */
export function NewNoteSheet({ onPick, onClose }: Props) {
  const styles = useStyles();
  const faces = useFaces();
  const blank = TEMPLATES.find((each) => each.key === 'blank');
  return (
    <BottomSheet list onClose={onClose} label="Start something new">
      <View>
        <Text style={styles.kicker}>NOTEBOOK</Text>
        <Text role="heading" style={[styles.title, faces.bold]}>
          Start something new
        </Text>
      </View>
      {blank && (
        <Press aria-label={blank.title} onPress={() => onPick(blank)} held={styles.held}>
          <LinearGradient {...ACROSS} colors={lookOf(blank).colors} style={styles.blank}>
            <View style={styles.tile}>
              <Icon name="pencil" size={22} color={GOLD} />
            </View>
            <View style={styles.words}>
              <Text style={styles.blankTitle}>{blank.title}</Text>
              <Text style={styles.blankText}>{lookOf(blank).text}</Text>
            </View>
            <View style={styles.arrow}>
              <Icon name="arrow-forward" size={18} color="#2A0630" />
            </View>
          </LinearGradient>
        </Press>
      )}
      <Text style={styles.label}>Templates</Text>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={styles.scroll}
        contentContainerStyle={styles.grid}
        showsVerticalScrollIndicator={false}
      >
        {TEMPLATES.filter((each) => each !== blank).map((template) => (
          <Press
            key={template.key}
            aria-label={template.title}
            onPress={() => onPick(template)}
            style={styles.card}
            held={styles.heldCard}
          >
            <LinearGradient {...ACROSS} colors={lookOf(template).colors} style={styles.band}>
              <Icon name={template.icon} size={15} color="#FFFFFF" />
              <FitText style={styles.cardTitle}>{template.title}</FitText>
            </LinearGradient>
            <View style={styles.below}>
              <TemplateSketch of={template.key} />
              <Text numberOfLines={2} style={styles.text}>
                {lookOf(template).text}
              </Text>
            </View>
          </Press>
        ))}
      </ScrollView>
    </BottomSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  kicker: { color: colors.goldText, fontSize: 11, lineHeight: 16, fontWeight: '900', letterSpacing: 2.4 },
  title: { color: colors.ink, fontSize: 23, lineHeight: 30 },
  held: { transform: [{ scale: 0.98 }] },
  blank: { flexDirection: 'row', alignItems: 'center', gap: 14, padding: 14, borderRadius: 20 },
  tile: {
    width: 46,
    height: 46,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#2A0630',
  },
  words: { flex: 1 },
  blankTitle: { color: '#2A0630', fontSize: 17, lineHeight: 22, fontWeight: '900' },
  blankText: { color: '#2A0630', fontSize: 13.5, lineHeight: 19, fontWeight: '600' },
  arrow: {
    width: 34,
    height: 34,
    borderRadius: 17,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.45)',
  },
  label: {
    color: colors.mute,
    fontSize: 11.5,
    lineHeight: 16,
    fontWeight: '800',
    letterSpacing: 1.8,
    textTransform: 'uppercase',
  },
  scroll: { flexShrink: 1, maxHeight: 420 },
  grid: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    rowGap: 12,
    paddingBottom: 4,
  },
  card: {
    width: '47.8%',
    maxWidth: 330,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: colors.line,
    backgroundColor: colors.card,
    overflow: 'hidden',
  },
  heldCard: { transform: [{ scale: 0.97 }] },
  band: { flexDirection: 'row', alignItems: 'center', gap: 6, paddingHorizontal: 9, paddingVertical: 10 },
  cardTitle: { flex: 1, color: '#FFFFFF', fontSize: 12.5, lineHeight: 18, fontWeight: '800' },
  below: { minHeight: 92, padding: 11, justifyContent: 'space-between' },
  text: { color: colors.mute, fontSize: 12, lineHeight: 16 },
}));
