import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef } from 'react';
import { Animated, ScrollView, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { useInsets } from '#/core/layout';
import { ease, NATIVE } from '#/core/motion';
import { FadeLayer } from '#/core/sheets';
import { themed } from '#/core/theme';
import { useArea } from '#/shepherds/area';
import { niceDate } from '#/shepherds/format';
import { activityLabel, kindOf } from '#/shepherds/kinds';
import { Btn } from '#/shepherds/kit/Btn';
import { KindTile } from '#/shepherds/kit/KindTile';
import { KeyTotals } from '#/shepherds/report/KeyTotals';
import type { Report } from '#/shepherds/types';

interface Props {
  report: Report;
  onDone(): void;
  onAnother?(): void;
}

/** Says that a report has arrived, and what becomes of it. */
export function Submitted({ report, onDone, onAnother }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const insets = useInsets();
  const { units, open } = useArea();
  const approved = report.status === 'approved';
  const { kind, activity_type, activity_date } = report;
  return (
    <FadeLayer onClose={onDone} style={styles.page}>
      <ScrollView
        contentContainerStyle={[
          styles.content,
          { paddingTop: 32 + insets.top, paddingBottom: 24 + insets.bottom },
        ]}
      >
        <Check />
        <Text role="heading" style={styles.title}>
          {approved ? 'Report saved and approved!' : 'Report submitted successfully!'}
        </Text>
        <View style={styles.unit}>
          <KindTile kind={kind} />
          <View style={styles.names}>
            <Text numberOfLines={2} style={ui.strong}>
              {units.find(({ id }) => id === report.unit_id)?.name ?? kindOf(kind).label}
            </Text>
            <Text style={ui.mute}>
              {activityLabel(kind, activity_type)}&nbsp;· {niceDate(activity_date)}
            </Text>
          </View>
        </View>
        <KeyTotals data={report.data} />
        <View style={styles.next}>
          <Icon name={approved ? 'stats-chart' : 'calendar'} size={22} color="#1F8A4C" />
          <View style={styles.names}>
            <Text style={ui.strong}>Next step</Text>
            <Text style={ui.body}>
              {approved
                ? 'It already counts in the church figures and the dashboard.'
                : 'It has gone to your supervisor for review and approval. You will get a notification when it is approved or returned.'}
            </Text>
          </View>
        </View>
        <Btn
          kind="ghost"
          icon="document-text"
          title="View report"
          onPress={() => open({ sheet: 'report', report })}
          style={styles.wide}
        />
        {onAnother && (
          <Btn icon="add-circle" title="Submit another report" onPress={onAnother} style={styles.wide} />
        )}
        <Press role="link" onPress={onDone} style={styles.done}>
          <Text style={ui.link}>Back to reports</Text>
        </Press>
      </ScrollView>
    </FadeLayer>
  );
}

/** A check mark that springs up and sends out a ring. */
function Check() {
  const styles = useStyles();
  const rise = useRef(new Animated.Value(0)).current;
  const ring = useRef(new Animated.Value(0)).current;
  useEffect(() => {
    const show = Animated.sequence([
      Animated.spring(rise, { toValue: 1, friction: 5, tension: 120, useNativeDriver: NATIVE }),
      Animated.timing(ring, { toValue: 1, duration: 900, easing: ease.quadOut, useNativeDriver: NATIVE }),
    ]);
    show.start();
    return () => show.stop();
  }, []);
  const wave = {
    opacity: ring.interpolate({ inputRange: [0, 1], outputRange: [0.6, 0] }),
    transform: [{ scale: ring.interpolate({ inputRange: [0, 1], outputRange: [1, 1.7] }) }],
  };
  return (
    <View aria-hidden style={styles.check}>
      <Animated.View style={[styles.round, styles.ring, wave]} />
      <Animated.View style={[styles.round, { transform: [{ scale: rise }] }]}>
        <LinearGradient colors={['#3BB273', '#1F8A4C']} style={styles.round}>
          <Icon name="checkmark" size={60} color="#FFFFFF" />
        </LinearGradient>
      </Animated.View>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  page: { backgroundColor: colors.bg },
  content: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 16,
    width: '100%',
    maxWidth: 560,
    alignSelf: 'center',
    paddingHorizontal: 22,
  },
  check: { width: 110, height: 110, marginVertical: 18 },
  round: {
    position: 'absolute',
    width: 110,
    height: 110,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 55,
  },
  ring: { borderWidth: 3, borderColor: '#3BB273' },
  title: { color: colors.ink, fontSize: 22, lineHeight: 29, fontWeight: '800', textAlign: 'center' },
  unit: { flexDirection: 'row', alignItems: 'center', gap: 12, width: '100%' },
  names: { flex: 1, minWidth: 0, gap: 2 },
  next: {
    flexDirection: 'row',
    gap: 12,
    width: '100%',
    padding: 16,
    borderRadius: 18,
    backgroundColor: 'rgba(31,138,76,0.14)',
  },
  wide: { width: '100%' },
  done: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 16 },
}));
