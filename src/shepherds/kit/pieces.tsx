import type { ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Card, useUi } from '#/core/kit';
import { GOLD, size, themed, useTheme } from '#/core/theme';
import { STATUS, type Status } from '#/shepherds/forms';
import { kindOf } from '#/shepherds/kinds';

/** Gold that can be read as small text. */
export const goldInk = (dark: boolean): string => (dark ? GOLD : '#8A5A00');

interface PanelProps {
  title?: string;
  kicker?: string;
  icon?: IconName;
  /** Stands at the end of the head. */
  right?: ReactNode;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A card with a head. */
export function Panel({ title, kicker, icon, right, style, children }: PanelProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <Card style={[styles.panel, style]}>
      {(title || kicker) && (
        <View style={styles.head}>
          {icon && (
            <View style={styles.tile}>
              <Icon name={icon} size={18} color={colors.primary} />
            </View>
          )}
          <View style={styles.names}>
            {kicker && <Label>{kicker}</Label>}
            {title && (
              <Text role="heading" style={ui.strong}>
                {title}
              </Text>
            )}
          </View>
          {right}
        </View>
      )}
      {children}
    </Card>
  );
}

/** A small heading. */
export function Label({ children }: { children: ReactNode }) {
  const styles = useStyles();
  return <Text style={styles.label}>{children}</Text>;
}

/** Where a report stands. */
export function StatusPill({ status }: { status: string | null | undefined }) {
  const styles = useStyles();
  const { dark } = useTheme();
  const { label, color, bg, icon } = STATUS[status && status in STATUS ? (status as Status) : 'draft'];
  // The colours are made for white cards.
  const ink = dark ? LIGHTER[color] : color;
  return (
    <View style={[styles.pill, { backgroundColor: bg }]}>
      <Icon name={icon} size={13} color={ink} />
      <Text style={[styles.pillText, { color: ink }]}>{label}</Text>
    </View>
  );
}

const LIGHTER = {
  '#8A8394': '#C9C2D2',
  '#B07600': '#F9B233',
  '#1F8A4C': '#6FD39B',
  '#C0392B': '#FF8A80',
} as const;

/** The sign of a kind of unit, on its colour. */
export function KindTile({ kind, size: side = 42 }: { kind: string; size?: number }) {
  const { icon, tint } = kindOf(kind);
  const shape: ViewStyle = {
    width: side,
    height: side,
    borderRadius: side * 0.32,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: tint,
  };
  return (
    <View aria-hidden style={shape}>
      <Icon name={icon} size={side * 0.5} color="#FFFFFF" />
    </View>
  );
}

interface NothingProps {
  icon?: IconName;
  title: string;
  text?: string;
  /** What to do about it. */
  children?: ReactNode;
}

/** In place of a list without rows. */
export function Nothing({ icon = 'documents-outline', title, text, children }: NothingProps) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <View style={styles.nothing}>
      <View style={styles.sign}>
        <Icon name={icon} size={28} color={GOLD} />
      </View>
      <Text style={ui.emptyTitle}>{title}</Text>
      {text ? <Text style={ui.emptyText}>{text}</Text> : null}
      {children}
    </View>
  );
}

/** Stands where a list is loading. */
export function SkeletonRows({ count = 4 }: { count?: number }) {
  const styles = useStyles();
  return (
    <View aria-label="Loading" role="progressbar" style={styles.skeleton}>
      {Array.from({ length: count }, (_, at) => (
        <View key={at} style={[styles.block, at === 0 && styles.first]} />
      ))}
    </View>
  );
}

/** What went wrong, and what to press then. */
export function Problem({ text, children }: { text: string | null; children?: ReactNode }) {
  const ui = useUi();
  if (!text) return null;
  return (
    <View aria-live="polite" style={{ gap: 10 }}>
      <Text style={ui.error}>{text}</Text>
      {children}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  panel: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  tile: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: colors.raised,
  },
  names: { flex: 1, minWidth: 0, gap: 1 },
  label: {
    color: colors.mute,
    fontSize: size.tiny,
    lineHeight: 15,
    fontWeight: '800',
    letterSpacing: 1.4,
    textTransform: 'uppercase',
  },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 4,
    paddingHorizontal: 9,
    paddingVertical: 3,
    borderRadius: 10,
  },
  pillText: { fontSize: 11.5, lineHeight: 16, fontWeight: '800' },
  nothing: { alignItems: 'center', gap: 8, paddingVertical: 18, paddingHorizontal: 10 },
  sign: {
    width: 60,
    height: 60,
    marginBottom: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 20,
    backgroundColor: colors.raised,
  },
  skeleton: { gap: 12 },
  block: { height: 78, borderRadius: 18, backgroundColor: colors.raised, opacity: 0.8 },
  first: { height: 46 },
}));
