import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { giftStatus, readGifts } from '#/church/give/data';
import {
  amountOf,
  classOf,
  dayOf,
  type GiftClass,
  type GiftRow,
  summary,
  titleOf,
  unsure,
} from '#/church/give/gifts';
import { PledgeCard } from '#/church/give/PledgeCard';
import { Receipt } from '#/church/give/Receipt';
import { useAccount } from '#/core/account';
import { Failure } from '#/core/Failure';
import { plural } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Card, Press, useUi } from '#/core/kit';
import { useIsActive } from '#/core/navigation';
import { useRows } from '#/core/rows';
import { radius, size, themed, useTheme } from '#/core/theme';
import { FitText } from '#/platform/FitText';

const WORDS: Record<GiftClass, string> = {
  received: 'Received',
  failed: 'Not completed',
  waiting: 'Waiting',
};

/** A member's gifts through the app, with their receipts, and the monthly reminder. */
export function MyGiving() {
  const [account] = useAccount();
  return account && <Giving name={account.profile.name ?? ''} />;
}

function Giving({ name }: { name: string }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { data, error, reload } = useRows(['gifts'], readGifts, { keep: true });
  const active = useIsActive();
  const open = unsure(data ?? [], new Date()).map(({ tx_ref }) => tx_ref);
  useEffect(() => {
    // The money may have come while the app was closed, and the provider's notice of it may be lost.
    if (active && open.length) Promise.all(open.map(giftStatus)).then(reload);
  }, [active, open.join()]);
  const [shown, setShown] = useState<GiftRow | null>(null);
  const year = new Date().getFullYear();
  const { total, count } = summary(data ?? [], year);
  return (
    <>
      <View style={styles.total}>
        <LinearGradient
          colors={['#2A0631', '#4A0F50']}
          start={[0, 0]}
          end={[1, 1]}
          style={StyleSheet.absoluteFill}
        />
        <Text style={styles.kicker}>MY GIVING · {year}</Text>
        <FitText style={styles.sum}>{data ? total : '…'}</FitText>
        <Text style={styles.thanks}>
          {data && `${plural(count, 'gift')} through the app. `}Thank you for sowing into the Kingdom. 🙏
        </Text>
      </View>
      <PledgeCard />
      <Card style={styles.history}>
        <Text style={ui.strong}>History and receipts</Text>
        {!data && !error && <ActivityIndicator color={colors.primary} />}
        {!data && error && <Failure text={error} />}
        {data?.length === 0 && (
          <Text style={ui.mute}>Gifts you give in the app will show here, with a receipt for each.</Text>
        )}
        {data?.map((gift) => (
          <Row key={gift.id} gift={gift} onOpen={() => setShown(gift)} />
        ))}
      </Card>
      {shown && <Receipt gift={shown} name={name} onClose={() => setShown(null)} />}
    </>
  );
}

function Row({ gift, onOpen }: { gift: GiftRow; onOpen(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const kind = classOf(gift);
  const dot = { received: '#1E9A55', failed: colors.danger, waiting: colors.gold }[kind];
  const content = (
    <>
      <View style={[styles.dot, { backgroundColor: dot }]} />
      <View style={styles.words}>
        <Text style={styles.title}>{titleOf(gift)}</Text>
        <Text style={ui.mute}>
          {dayOf(gift)} · {WORDS[kind]}
        </Text>
      </View>
      <Text style={styles.amount}>{amountOf(gift)}</Text>
      {kind === 'received' && <Icon name="receipt-outline" size={17} color={colors.mute} />}
    </>
  );
  return kind === 'received' ? (
    <Press onPress={onOpen} style={styles.row}>
      {content}
    </Press>
  ) : (
    <View style={styles.row}>{content}</View>
  );
}

const useStyles = themed(({ colors }) => ({
  total: { gap: 4, padding: 20, overflow: 'hidden', borderRadius: radius.card },
  kicker: { color: colors.gold, fontSize: size.small, fontWeight: '800', letterSpacing: 1.4 },
  sum: { color: '#FFFFFF', fontSize: 32, fontWeight: '900' },
  thanks: { color: 'rgba(255,255,255,0.8)', fontSize: size.note, lineHeight: 19 },
  history: { gap: 8 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 48 },
  dot: { width: 9, height: 9, borderRadius: 5 },
  words: { flex: 1 },
  title: { color: colors.ink, fontSize: size.body, fontWeight: '600' },
  amount: { color: colors.ink, fontSize: size.note, fontWeight: '700' },
}));
