import { ActivityIndicator, Text, View } from 'react-native';
import { type Outcome, useAction, useGone } from '#/core/async';
import { Failure } from '#/core/Failure';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { radius, themed, useTheme } from '#/core/theme';
import { Spoken } from '#/platform/errors';
import type { Position } from '#/platform/location';
import { startLive } from '#/social/location/live';
import { DURATIONS, type Minutes } from '#/social/location/sendTexts';

interface Props {
  minutes: Minutes;
  onMinutes(minutes: Minutes): void;
  /** Where the share begins. */
  position: Position;
  outcome: Outcome;
  /** Gets the row of the share that has begun. */
  onStarted(liveId: string): void;
  /** Also calls off a share that is just starting. */
  onClose(): void;
}

/** For how long the member wants to be followed. */
export function LiveChoice({ minutes, onMinutes, position, outcome, onStarted, onClose }: Props) {
  const gone = useGone();
  const { busy, go } = useAction(async () => {
    const liveId = await startLive(minutes, position, () => !gone.current).catch(() => {
      if (gone.current) return null;
      throw new Spoken('Live location could not start. Check your internet and try again.');
    });
    if (liveId) onStarted(liveId);
  }, outcome);
  const ui = useUi();
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <BottomSheet title="Share live location" onClose={onClose}>
      <Text style={[ui.body, { color: colors.mute }]}>
        People in this chat will see where you are in real time, also when your screen is off. You can stop
        sharing at any time.
      </Text>
      <View role="radiogroup" aria-label="Share for" style={styles.times}>
        {DURATIONS.map(({ key, label }) => {
          const on = key === minutes;
          return (
            <Press
              key={key}
              role="radio"
              aria-checked={on}
              onPress={() => onMinutes(key)}
              style={[styles.time, on && styles.chosen]}
            >
              <Text style={[styles.timeText, on && styles.white]}>{label}</Text>
            </Press>
          );
        })}
      </View>
      <Failure text={outcome.error} />
      <Press
        aria-label="Start sharing"
        onPress={() => void go()}
        disabled={busy}
        style={[ui.btn, styles.start]}
        held={ui.pressed}
      >
        {busy ? (
          <ActivityIndicator color="#FFFFFF" />
        ) : (
          <>
            <Icon name="radio" size={20} color="#FFFFFF" />
            <Text style={[ui.btnText, styles.white]}>Start sharing</Text>
          </>
        )}
      </Press>
    </BottomSheet>
  );
}

const GREEN = '#22B862';

const useStyles = themed(({ colors }) => ({
  times: { flexDirection: 'row', gap: 8, marginTop: 4 },
  time: {
    flex: 1,
    minHeight: 46,
    paddingHorizontal: 6,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: colors.raised,
  },
  chosen: { backgroundColor: GREEN },
  timeText: { color: colors.ink, fontSize: 14, lineHeight: 19, fontWeight: '700', textAlign: 'center' },
  white: { color: '#FFFFFF' },
  start: { alignSelf: 'stretch', minHeight: 50, backgroundColor: GREEN, boxShadow: 'none' },
}));
