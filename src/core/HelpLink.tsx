import { type StyleProp, Text, type TextStyle, type ViewStyle } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { navRef, useGoTo } from '#/core/navigation';
import { themed, useTheme } from '#/core/theme';
import { dismissWelcome } from '#/core/welcomeDismissal';

interface Props {
  text?: string;
  onBefore?(): void;
  style?: StyleProp<ViewStyle>;
  /** For dark backgrounds. */
  light?: boolean;
}

/** The way to the help centre from any form, also from those of the welcome overlay, which it closes. */
export function HelpLink({ text = 'Need help?', onBefore, style, light }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const goTo = useGoTo();
  const open = () => {
    onBefore?.();
    dismissWelcome();
    (navRef.current ?? goTo)('more', { section: 'help' });
  };
  const quiet: TextStyle = { color: light ? 'rgba(255,255,255,0.7)' : colors.mute };
  const strong: TextStyle = { color: light ? colors.gold : colors.primary, fontWeight: '700' };
  return (
    <Press role="link" aria-label="Open the Help center" onPress={open} style={[styles.line, style]}>
      <Icon name="help-buoy-outline" size={18} color={strong.color as string} />
      <Text style={[styles.text, quiet]}>
        {text} <Text style={strong}>Help center</Text>
      </Text>
    </Press>
  );
}

const useStyles = themed(() => ({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    alignSelf: 'center',
    gap: 7,
    minHeight: 44,
    paddingHorizontal: 8,
    borderRadius: 12,
  },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 20 },
}));
