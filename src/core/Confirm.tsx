import { type ReactNode, useState } from 'react';
import { Animated, ScrollView, Text, View } from 'react-native';
import { Press, useUi } from '#/core/kit';
import { Ground, Layer } from '#/core/Layer';
import { useTrack } from '#/core/motion';
import { useBackLayer } from '#/core/navigation';
import { RED, size, themed, useTheme } from '#/core/theme';
import { useFocusInside } from '#/platform/focus';

export interface Ask {
  title: string;
  text?: string;
  yes?: string;
  no?: string;
  danger?: boolean;
  fn(): void;
}

function Dialog({ ask, onClose }: { ask: Ask; onClose(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const shown = useTrack(1, 160, undefined, 0);
  const inside = useFocusInside<View>(`${ask.title} ${ask.text ?? ''}`);
  const agree = () => {
    onClose();
    ask.fn();
  };
  return (
    <Animated.View style={[styles.scrim, { opacity: shown }]}>
      <Ground onPress={onClose} />
      <View style={styles.place}>
        <View ref={inside} role="alertdialog" aria-modal aria-label={ask.title} style={styles.card}>
          <Text role="heading" style={styles.title}>
            {ask.title}
          </Text>
          {ask.text ? (
            <ScrollView style={styles.scroll}>
              <Text style={[ui.body, { color: colors.mute }]}>{ask.text}</Text>
            </ScrollView>
          ) : null}
          <View style={styles.buttons}>
            <Press onPress={onClose} style={styles.button} held={ui.pressed}>
              <Text style={[styles.word, { color: colors.ink }]}>{ask.no ?? 'Cancel'}</Text>
            </Press>
            <Press
              onPress={agree}
              style={[styles.button, { backgroundColor: ask.danger ? RED : colors.gold }]}
              held={styles.held}
            >
              <Text style={[styles.word, { color: ask.danger ? '#FFFFFF' : '#1B0320' }]}>
                {ask.yes ?? 'OK'}
              </Text>
            </Press>
          </View>
        </View>
      </View>
    </Animated.View>
  );
}

/** Asks before something that can't be taken back; draws nothing while there is no question. */
export function Confirm({ ask, onClose }: { ask: Ask | null | undefined; onClose(): void }) {
  if (!ask) return null;
  return (
    <Layer onClose={onClose}>
      <Dialog ask={ask} onClose={onClose} />
    </Layer>
  );
}

/**
 * For what is being made in a sheet or page: `leave` closes it, and asks before, when something would be lost. The
 * question has to be drawn.
 */
export function useLeaving(
  title: string,
  unfinished: boolean,
  onClose: () => void,
): [leave: () => void, question: ReactNode] {
  const [asking, setAsking] = useState(false);
  const ask: Ask = {
    title,
    text: 'What you chose and wrote here will be lost.',
    yes: 'Leave',
    no: 'Stay',
    danger: true,
    fn: onClose,
  };
  return [
    () => (unfinished ? setAsking(true) : onClose()),
    asking && <Confirm ask={ask} onClose={() => setAsking(false)} />,
  ];
}

/** The same for a form that stands in a page: it takes the back button while something would be lost. */
export function useFormLeaving(title: string, unfinished: boolean, onClose: () => void): ReactNode {
  const [leave, question] = useLeaving(title, unfinished, onClose);
  useBackLayer(unfinished, leave);
  return question;
}

const useStyles = themed(({ colors, soft }) => ({
  scrim: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    backgroundColor: 'rgba(12,2,14,0.45)',
  },
  place: {
    position: 'absolute',
    top: '34%',
    right: 24,
    bottom: 16,
    left: 24,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  card: {
    width: '100%',
    maxWidth: 440,
    maxHeight: '100%',
    gap: 8,
    padding: 20,
    borderRadius: 22,
    backgroundColor: colors.card,
    boxShadow: '0px 18px 48px rgba(12,2,14,0.35)',
  },
  title: { color: colors.ink, fontSize: size.title, lineHeight: 24, fontWeight: '800' },
  scroll: { flexGrow: 0, flexShrink: 1 },
  buttons: { flexDirection: 'row', gap: 12, marginTop: 12 },
  button: {
    flex: 1,
    minHeight: 48,
    paddingHorizontal: 10,
    paddingVertical: 10,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    backgroundColor: colors.soft,
  },
  held: soft.down(),
  word: { fontSize: size.body, lineHeight: 20, fontWeight: '800', textAlign: 'center' },
}));
