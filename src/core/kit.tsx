import { type ReactNode, type Ref, type RefObject, useState } from 'react';
import {
  ActivityIndicator,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { Form, useHeld, useHold } from '#/core/Held';
import { Icon, type IconName } from '#/core/Icon';
import { useMeant } from '#/core/taps';
import { radius, size, themed, useTheme } from '#/core/theme';
import { FitText } from '#/platform/FitText';
import { type Marked, menuKey, phoneMarks, useFocusRing } from '#/platform/focus';

/** The looks that screens share. */
export const useUi = themed(({ colors, dark, soft }) => ({
  // Side margin and foot of a page are known to screens that compute column widths from them.
  page: {
    width: '100%',
    maxWidth: 820,
    alignSelf: 'center',
    gap: 12,
    paddingHorizontal: 18,
    paddingTop: 18,
    paddingBottom: 30,
  },
  pageWide: { maxWidth: 1400, gap: 16, paddingHorizontal: 28, paddingTop: 22 },
  h: { color: colors.ink, fontSize: size.head, lineHeight: 26, fontWeight: '800', marginTop: 12 },
  body: { color: colors.ink, fontSize: size.body, lineHeight: 22 },
  mute: { color: colors.mute, fontSize: 13, lineHeight: 18 },
  strong: { color: colors.ink, fontSize: size.strong, lineHeight: 21, fontWeight: '700' },
  link: { color: colors.link, fontWeight: '700', textDecorationLine: 'underline' },
  error: { color: colors.danger, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  label: { color: colors.ink, fontSize: 14, fontWeight: '700' },
  input: {
    minHeight: 50,
    paddingHorizontal: 16,
    paddingVertical: 13,
    borderRadius: 14,
    backgroundColor: colors.bg,
    color: colors.ink,
    fontSize: size.strong,
    textOverflow: 'ellipsis',
    ...soft.down(),
    // On a dark page the shadows alone show no edge, and phones before Android 10 draw none inside.
    ...(dark && { borderWidth: 1, borderColor: colors.line }),
  },
  // An outline, not a border: what it surrounds keeps its place.
  focusRing: { outlineWidth: 2, outlineStyle: 'solid', outlineColor: colors.gold, outlineOffset: 2 },
  card: {
    padding: 18,
    gap: 8,
    borderRadius: radius.card,
    backgroundColor: colors.card,
    ...soft.up(),
  },
  btn: {
    flexDirection: 'row',
    alignSelf: 'flex-start',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    minHeight: 46,
    paddingHorizontal: 22,
    paddingVertical: 11,
    borderRadius: radius.pill,
    backgroundColor: colors.accent,
    ...soft.up(4),
  },
  btnOutline: { backgroundColor: 'transparent', borderWidth: 1, borderColor: colors.line },
  btnText: { color: colors.onAccent, fontSize: size.body, fontWeight: '700', textAlign: 'center' },
  pressed: soft.down(),
  disabled: { opacity: 0.5 },
  empty: {
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 22,
    paddingVertical: 28,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: colors.line,
    borderRadius: radius.card,
  },
  emptyTitle: {
    color: colors.ink,
    fontSize: size.title,
    lineHeight: 24,
    fontWeight: '800',
    textAlign: 'center',
  },
  emptyText: { color: colors.mute, fontSize: 14, lineHeight: 20, textAlign: 'center' },
  round: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.card,
    ...soft.up(3),
  },
}));

interface PressProps extends Omit<PressableProps, 'style' | 'children'>, Marked {
  style?: StyleProp<ViewStyle>;
  /** The words on it, if another button may take its place. */
  name?: string;
  /** Added while it is held down. */
  held?: StyleProp<ViewStyle>;
  /** Takes every quick tap, as figures of a PIN and games do. Two on "Back" lead back twice anyway. */
  quick?: boolean;
  children?: ReactNode;
}

/** What leads out of a form, also while that is being sent. */
const LEAVES = /^(Back|Close|Cancel)\b/;

/** Anything that can be tapped: a button to screen readers, with a gold ring for remotes and keyboards. */
export function Press({ style, name, held, quick, onPress, ...rest }: PressProps) {
  const ui = useUi();
  const ring = useFocusRing();
  const says = name ?? rest['aria-label'] ?? '';
  const meant = useMeant(onPress ?? undefined, quick ?? says.startsWith('Back'), name);
  const isHeld = useHeld() && !LEAVES.test(says);
  return (
    <Pressable
      role="button"
      {...ring.events}
      {...menuKey(rest.onLongPress)}
      {...rest}
      onPress={isHeld ? undefined : meant}
      {...phoneMarks(rest)}
      // Said outright: Android leaves a button off that was off before, and then only its words take a finger.
      disabled={rest.disabled ?? (rest['aria-disabled'] ? undefined : false)}
      style={({ pressed }) => [style, pressed && held, ring.shown && ui.focusRing]}
    />
  );
}

type AroundProps = Pick<
  PressProps,
  'role' | 'style' | 'held' | 'children' | 'onLongPress' | 'delayLongPress'
> & {
  onPress?(): void;
};

/** Takes the finger for one of the buttons that it holds: a button itself can't hold others. */
export const Around = ({ style, held, onPress, ...rest }: AroundProps) => (
  <Pressable
    accessible={false}
    tabIndex={-1}
    {...menuKey(rest.onLongPress)}
    {...rest}
    onPress={useMeant(onPress)}
    style={({ pressed }) => [style, pressed && held]}
  />
);

export function H({ children }: { children: ReactNode }) {
  const ui = useUi();
  return (
    <Text role="heading" style={ui.h}>
      {children}
    </Text>
  );
}

interface CardProps {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  onPress?(): void;
  /** Says to screen readers whether a card that opens is open. */
  expanded?: boolean;
}

/** A form in it changes nothing while it is being sent. */
export function Card({ children, style, onPress, expanded }: CardProps) {
  const ui = useUi();
  if (!onPress)
    return (
      <View style={[ui.card, style]}>
        <Form>{children}</Form>
      </View>
    );
  return (
    <Press onPress={onPress} aria-expanded={expanded} style={[ui.card, style]} held={ui.pressed}>
      {children}
    </Press>
  );
}

interface ButtonProps {
  title: string;
  onPress(): void;
  /** Larger and golden, for the one thing to do on a page or sheet; "plain" stands beside it. */
  look?: 'gold' | 'plain';
  outline?: boolean;
  disabled?: boolean;
  /** What this button sends is under way: it turns, and the form around it takes no finger. */
  busy?: boolean;
  /** What it has begun is under way, and is no form: all else stays in use, as the other rows of a list. */
  turns?: boolean;
  icon?: IconName;
  /** Stands behind the title. */
  after?: IconName;
  /** For screen readers, when the title alone doesn't say it. */
  label?: string;
  color?: string;
  style?: StyleProp<ViewStyle>;
}

export function Button(props: ButtonProps) {
  const { title, onPress, look, outline, busy, icon, after, label, style } = props;
  const turns = busy || props.turns;
  const disabled = props.disabled || turns;
  useHold(busy);
  const ui = useUi();
  const styles = useStyles();
  const { colors } = useTheme();
  const usual = look === 'gold' ? colors.onGold : outline || look ? colors.ink : colors.onAccent;
  const { color = usual } = props;
  const sign = (name: IconName) => <Icon name={name} size={look ? 19 : 18} color={color} />;
  const Words = look ? FitText : Text;
  return (
    <Press
      // Another button once it has turned: a double tap's second half would answer what nobody has read yet.
      name={turns ? '' : title}
      aria-label={label}
      aria-busy={turns}
      onPress={onPress}
      disabled={disabled}
      style={[
        ui.btn,
        outline && ui.btnOutline,
        look && styles.large,
        look === 'gold' && styles.gold,
        disabled && ui.disabled,
        style,
      ]}
      held={ui.pressed}
    >
      {turns ? <ActivityIndicator size={18} color={color} /> : icon && sign(icon)}
      <Words style={[ui.btnText, look && styles.largeText, { color }]}>{title}</Words>
      {after && sign(after)}
    </Press>
  );
}

interface IconButtonProps {
  icon: IconName;
  label: string;
  onPress(): void;
  /** The sign alone, without its raised plate, as on a bar. */
  bare?: boolean;
  color?: string;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Bars draw some smaller than a finger, close together. */
const BESIDE = { top: 5, bottom: 5, left: 2, right: 2 };

/** A round button with a picture sign; `label` is what screen readers say. */
export function IconButton({ icon, label, onPress, bare, color, disabled, style }: IconButtonProps) {
  const ui = useUi();
  const styles = useStyles();
  return (
    <Press
      aria-label={label}
      onPress={onPress}
      disabled={disabled}
      hitSlop={BESIDE}
      style={[ui.round, bare && styles.bare, disabled && ui.disabled, style]}
      held={ui.pressed}
    >
      <Icon name={icon} size={20} color={color} />
    </Press>
  );
}

/** A count as badges and screen readers say it. */
export const countText = (count: number): string => (count > 99 ? '99+' : String(count));

interface CountProps {
  of: number;
  size?: number;
  /** Gold instead of red: news, but nothing that waits for an answer. */
  gold?: boolean;
  /** Says the number itself above 99, too. */
  whole?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** How many are unread; draws nothing for none. What it stands on says it to screen readers. */
export function Count({ of, size = 22, gold, whole, style }: CountProps) {
  const styles = useStyles();
  if (of <= 0) return null;
  const shape = { minWidth: size, height: size, borderRadius: size / 2, paddingHorizontal: size / 4 };
  return (
    <View aria-hidden style={[styles.count, shape, gold && styles.gold, style]}>
      <Text
        allowFontScaling={false}
        style={[styles.figure, { fontSize: 3.2 + 0.4 * size }, gold && styles.onGold]}
      >
        {whole ? of : countText(of)}
      </Text>
    </View>
  );
}

/** On the lower right of a picture whose member is there. */
export function OnlineDot({ size = 12, style }: { size?: number; style?: StyleProp<ViewStyle> }) {
  const styles = useStyles();
  return <View style={[styles.online, { width: size, height: size, borderRadius: size / 2 }, style]} />;
}

export function Empty({ title, text }: { title: string; text?: string }) {
  const ui = useUi();
  return (
    <View style={ui.empty}>
      <Text style={ui.emptyTitle}>{title}</Text>
      {text ? <Text style={ui.emptyText}>{text}</Text> : null}
    </View>
  );
}

interface Look {
  borderWidth?: number;
  paddingLeft?: number;
  paddingRight?: number;
  fontSize: number;
}

/** A text field that stands alone; give it an `aria-label`. */
export function Input({ style, ...input }: TextInputProps & { ref?: Ref<TextInput> }) {
  const ui = useUi();
  const { colors } = useTheme();
  const { fontScale } = useWindowDimensions();
  const held = useHeld();
  const [{ width, height }, setBox] = useState({ width: 0, height: 0 });
  const { placeholder = '', value, multiline } = input;
  const look = StyleSheet.flatten([ui.input, style]) as Look;
  const { borderWidth = 0, paddingLeft = 16, paddingRight = 16, fontSize } = look;
  const room = width - paddingLeft - paddingRight - 2 * borderWidth;
  // A phone cuts off a hint longer than the field. A letter is about half as wide as high.
  const fits = room / fontScale / (0.52 * placeholder.length);
  const isCut = width > 0 && value === '' && !multiline && fits < fontSize;
  return (
    <TextInput
      placeholderTextColor={colors.mute}
      onLayout={(event) => setBox(event.nativeEvent.layout)}
      {...input}
      editable={held ? false : input.editable}
      // As high as with its first letter.
      style={[ui.input, style, isCut && { fontSize: fits, minHeight: height }]}
    />
  );
}

/** The keyboard's own key goes on to the next field. */
export const leadsTo = (next: RefObject<TextInput | null>) => ({
  returnKeyType: 'next' as const,
  submitBehavior: 'submit' as const,
  onSubmitEditing: () => next.current?.focus(),
});

interface FieldProps extends Omit<TextInputProps, 'secureTextEntry' | 'style'> {
  ref?: Ref<TextInput>;
  label: string;
  value: string;
  onChangeText(text: string): void;
  /** A password, hidden until the eye is tapped. */
  secure?: boolean;
  hint?: string;
  /** The hint's condition is met. */
  hintOk?: boolean;
}

/** A text field with its name above it. */
export function Field({ label, secure, hint, hintOk, multiline, ...input }: FieldProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [shown, setShown] = useState(false);
  const private_: TextInputProps = { autoCapitalize: 'none', autoCorrect: false, secureTextEntry: !shown };
  return (
    <View style={styles.field}>
      <Text style={ui.label}>{label}</Text>
      <View>
        <Input
          // What begins with capitals are names, which no dictionary knows.
          autoCorrect={input.autoCapitalize === 'words' ? false : undefined}
          {...input}
          aria-label={label}
          multiline={multiline}
          {...(secure ? private_ : null)}
          style={[
            multiline && styles.tall,
            secure && styles.besideEye,
            input.editable === false && ui.disabled,
          ]}
        />
        {secure && (
          <Press
            aria-label={shown ? 'Hide password' : 'Show password'}
            onPress={() => setShown(!shown)}
            style={styles.eye}
          >
            <Icon name={shown ? 'eye-off-outline' : 'eye-outline'} size={21} color={colors.mute} />
          </Press>
        )}
      </View>
      {hint ? (
        <View style={styles.hint}>
          <Icon
            name={hintOk ? 'checkmark-circle' : 'information-circle-outline'}
            size={15}
            color={hintOk ? GREEN : colors.mute}
          />
          <Text style={[styles.hintText, hintOk && { color: GREEN }]}>{hint}</Text>
        </View>
      ) : null}
    </View>
  );
}

const GREEN = '#1E9E5A';

const useStyles = themed(({ colors, soft }) => ({
  large: {
    alignSelf: 'auto',
    minHeight: 50,
    paddingHorizontal: 20,
    paddingVertical: 0,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  largeText: { flexShrink: 1, fontSize: 15.5, lineHeight: 21, fontWeight: '800' },
  bare: { backgroundColor: 'transparent', boxShadow: 'none' },
  count: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.live },
  figure: { color: '#FFFFFF', fontWeight: '800' },
  gold: { backgroundColor: colors.gold },
  onGold: { color: colors.onGold },
  online: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    borderWidth: 2,
    borderColor: '#FFFFFF',
    backgroundColor: '#2EBD6B',
  },
  field: { gap: 8 },
  tall: { minHeight: 120, lineHeight: 22, textAlignVertical: 'top' },
  besideEye: { paddingRight: 56 },
  eye: {
    position: 'absolute',
    right: 4,
    top: 3,
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
  },
  hint: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  hintText: { flexShrink: 1, color: colors.mute, fontSize: size.small, lineHeight: 17, fontWeight: '600' },
}));
