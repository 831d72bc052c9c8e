import { ScrollView, Text, View } from 'react-native';
import { amountOf, dayOf, type GiftRow, receiptText, titleOf } from '#/church/give/gifts';
import { quietly } from '#/core/async';
import { CHURCH } from '#/core/church';
import { Icon } from '#/core/Icon';
import { Button, useUi } from '#/core/kit';
import { Ground } from '#/core/Layer';
import { FadeLayer } from '#/core/sheets';
import { radius, size, themed, useTheme } from '#/core/theme';
import { FitText } from '#/platform/FitText';
import { useFocusInside } from '#/platform/focus';
import { shareText } from '#/platform/share';

/** What the giver shows to others, or keeps. */
export function Receipt({ gift, name, onClose }: { gift: GiftRow; name: string; onClose(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const inside = useFocusInside<View>('Receipt');
  const from = name || gift.name || 'Member';
  const facts = [
    ['Received from', from],
    ['For', titleOf(gift)],
    ['Date', dayOf(gift)],
    ['Reference', gift.tx_ref],
  ];
  return (
    <FadeLayer onClose={onClose} ms={200} style={styles.scrim}>
      <Ground onPress={onClose} />
      <View ref={inside} role="dialog" aria-modal aria-label="Receipt" style={styles.card}>
        <ScrollView style={styles.scroll}>
          <View style={styles.head}>
            <Icon name="checkmark-circle" size={34} color={colors.gold} />
            <Text style={styles.received}>Gift received</Text>
            <FitText style={styles.amount}>{amountOf(gift)}</FitText>
          </View>
          <View style={styles.body}>
            {facts.map(([label, value]) => (
              <View key={label} style={styles.fact}>
                <Text style={ui.mute}>{label}</Text>
                <Text selectable style={styles.value}>
                  {value}
                </Text>
              </View>
            ))}
            <Text style={[ui.mute, styles.center]}>{CHURCH.name} · Thank you 🙏</Text>
            <Button
              title="Share receipt"
              look="gold"
              icon="share-outline"
              onPress={() => quietly(() => shareText(receiptText(gift, from)))}
            />
            <Button title="Close" look="plain" onPress={onClose} />
          </View>
        </ScrollView>
      </View>
    </FadeLayer>
  );
}

const useStyles = themed(({ colors }) => ({
  scrim: {
    alignItems: 'center',
    justifyContent: 'center',
    padding: 22,
    backgroundColor: 'rgba(12,2,14,0.6)',
  },
  card: {
    width: '100%',
    maxWidth: 420,
    maxHeight: '100%',
    overflow: 'hidden',
    borderRadius: radius.card,
    backgroundColor: colors.card,
  },
  scroll: { flexGrow: 0 },
  head: { alignItems: 'center', gap: 4, padding: 22, backgroundColor: '#3A0A3E' },
  received: { color: '#FFFFFF', fontSize: size.strong, fontWeight: '700' },
  amount: { color: colors.gold, fontSize: 30, fontWeight: '900' },
  body: { gap: 12, padding: 20 },
  fact: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  value: { flex: 1, color: colors.ink, fontSize: size.note, fontWeight: '700', textAlign: 'right' },
  center: { textAlign: 'center' },
}));
