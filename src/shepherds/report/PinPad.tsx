import { useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { useAction } from '#/core/async';
import { isNetworkError } from '#/core/errors';
import { Failure } from '#/core/Failure';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { GOLD, themed, useTheme } from '#/core/theme';
import { Spoken } from '#/platform/errors';
import { unlock } from '#/shepherds/data';
import { kindOf } from '#/shepherds/kinds';
import { Btn } from '#/shepherds/kit/Btn';
import type { Unit } from '#/shepherds/types';

const KEYS = ['1', '2', '3', '4', '5', '6', '7', '8', '9'];
const SHORTEST = 4;
const LONGEST = 8;

interface Props {
  unit: Unit;
  /** Gets the PIN once it has opened the unit. */
  onOk(pin: string): void;
  /** Without a network no PIN can be checked: it is asked for again when the report is saved. */
  onLater?(): void;
}

/** Asks for the PIN of a ministry unit. */
export function PinPad({ unit, onOk, onLater }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [pin, setPin] = useState('');
  const [offline, setOffline] = useState(false);
  const check = useAction(async () => {
    setOffline(false);
    try {
      if (await unlock(unit.id, pin)) return onOk(pin);
    } catch (error) {
      setOffline(isNetworkError(error));
      throw error;
    } finally {
      setPin('');
    }
    throw new Spoken('That PIN is not right. Try again, or ask your coordinator to reset it.');
  });
  const open = () => {
    if (pin.length >= SHORTEST) void check.go();
  };
  const type = (digit: string) => {
    if (!check.busy) setPin((before) => (before + digit).slice(0, LONGEST));
  };
  return (
    <View style={styles.pad}>
      <View style={styles.badge}>
        <Icon name="lock-closed" size={26} color={GOLD} />
      </View>
      <Text role="heading" style={ui.emptyTitle}>
        Enter the PIN for {unit.name}
      </Text>
      <Text style={ui.emptyText}>
        {unit.code}&nbsp;· {kindOf(unit.kind).label}. Only the shepherd and leaders of this ministry have it.
      </Text>
      <View role="status" aria-live="polite" aria-label={`${pin.length} digits typed`} style={styles.dots}>
        {Array.from({ length: Math.max(SHORTEST, pin.length) }, (_, at) => (
          <View key={at} style={[styles.dot, at < pin.length && styles.full]} />
        ))}
      </View>
      <Failure text={check.error} style={styles.message} />
      {offline && onLater && (
        <Btn small kind="ghost" title="Write it now, PIN when I save" onPress={onLater} />
      )}
      <View style={styles.keys}>
        {KEYS.map((digit) => (
          <Key key={digit} digit={digit} onPress={type} />
        ))}
        <Press
          aria-label="Delete"
          onPress={() => setPin((before) => before.slice(0, -1))}
          style={styles.key}
          held={ui.pressed}
        >
          <Icon name="backspace-outline" size={24} />
        </Press>
        <Key digit="0" onPress={type} />
        <Press
          aria-label="Open"
          onPress={open}
          style={[styles.key, styles.open, pin.length < SHORTEST && ui.disabled]}
          held={ui.pressed}
        >
          {check.busy ? (
            <ActivityIndicator color={colors.onGold} />
          ) : (
            <Icon name="arrow-forward" size={24} color={colors.onGold} />
          )}
        </Press>
      </View>
    </View>
  );
}

function Key({ digit, onPress }: { digit: string; onPress(digit: string): void }) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <Press quick onPress={() => onPress(digit)} style={styles.key} held={ui.pressed}>
      <Text style={styles.digit}>{digit}</Text>
    </Press>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  pad: { alignItems: 'center', gap: 10, width: '100%', maxWidth: 340, alignSelf: 'center' },
  badge: {
    width: 58,
    height: 58,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 29,
    backgroundColor: '#2A0631',
  },
  dots: { flexDirection: 'row', gap: 14, paddingVertical: 10 },
  dot: { width: 14, height: 14, borderRadius: 7, borderWidth: 2, borderColor: colors.mute },
  full: { borderColor: GOLD, backgroundColor: GOLD },
  message: { textAlign: 'center' },
  keys: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 14, marginTop: 6 },
  key: {
    width: '28%',
    height: 58,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 20,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  open: { backgroundColor: GOLD },
  digit: { color: colors.ink, fontSize: 24, fontWeight: '700' },
}));
