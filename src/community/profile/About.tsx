import { useState } from 'react';
import { Text, View } from 'react-native';
import { badgeOf, verseLine } from '#/community/profile/page';
import type { AccountRecord } from '#/core/account';
import { clickToChat, openLink } from '#/core/contact';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import type { MemberCard } from '#/core/people';
import { ScriptureText } from '#/core/ScriptureText';
import { radius, size, themed, useTheme } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';
import { useSeen } from '#/social/presence';

interface Props {
  card: Partial<MemberCard>;
  name: string;
  /** The member's account, on their own page. */
  account: AccountRecord | null;
  onEdit(): void;
}

/** Who a member is, in their own words. */
export function About({ card, name, account, onEdit }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [whole, setWhole] = useState(false);
  const badge = badgeOf(card);
  return (
    <View style={styles.about}>
      <VerifiedName numberOfLines={3} name={name} verified={card.is_verified} size={19} style={styles.name} />
      {card.username ? (
        <Text style={ui.mute}>@{card.username}</Text>
      ) : (
        account && (
          <Text role="button" onPress={onEdit} style={styles.link}>
            + Add a username
          </Text>
        )
      )}
      {!account && <Online id={card.id} />}
      {badge !== '' && (
        <View style={styles.badge}>
          <Icon name="ribbon" size={13} color={colors.onGold} />
          <Text style={styles.badgeText}>{badge.toUpperCase()}</Text>
        </View>
      )}
      {account?.user.email ? <Text style={ui.mute}>{account.user.email}</Text> : null}
      {account?.profile.phone ? <Phone number={account.profile.phone} /> : null}
      {card.bio ? (
        <Text numberOfLines={whole ? undefined : 2} onPress={() => setWhole(!whole)} style={ui.body}>
          {card.bio}
        </Text>
      ) : (
        account && (
          <Text role="button" onPress={onEdit} style={styles.link}>
            Add a bio so the family knows you.
          </Text>
        )
      )}
      {card.life_verse ? (
        <View style={styles.verse}>
          <Text style={styles.star}>✦</Text>
          <ScriptureText style={styles.verseText}>{verseLine(card.life_verse)}</ScriptureText>
        </View>
      ) : null}
      {!account && card.is_private && (
        <Text style={ui.mute}>🔒 Private account. Follow to see their posts.</Text>
      )}
    </View>
  );
}

function Online({ id }: { id: string | undefined }) {
  const ui = useUi();
  const { colors } = useTheme();
  const { online, line } = useSeen(id);
  if (!online && !line) return null;
  return <Text style={[ui.mute, online && { color: colors.success }]}>{online ? '● online' : line}</Text>;
}

function Phone({ number }: { number: string }) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <View style={styles.phone}>
      <Text style={ui.mute}>{number}</Text>
      <Press
        aria-label="Open WhatsApp"
        hitSlop={8}
        onPress={() => openLink(clickToChat(number, ''))}
        style={styles.whatsapp}
      >
        <Icon name="logo-whatsapp" size={14} color="#FFFFFF" />
        <Text style={styles.whatsappText}>WhatsApp</Text>
      </Press>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  about: { gap: 6 },
  name: { color: colors.ink, fontSize: 23, lineHeight: 29, fontWeight: '900' },
  link: { color: colors.link, fontSize: size.note, fontWeight: '700', paddingVertical: 4 },
  badge: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingVertical: 4,
    paddingHorizontal: 10,
    borderRadius: radius.pill,
    backgroundColor: colors.gold,
  },
  badgeText: {
    flexShrink: 1,
    color: colors.onGold,
    fontSize: size.tiny,
    fontWeight: '900',
    letterSpacing: 0.6,
  },
  phone: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 },
  whatsapp: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingVertical: 4,
    paddingHorizontal: 9,
    borderRadius: radius.pill,
    backgroundColor: '#1B7F46',
  },
  whatsappText: { color: '#FFFFFF', fontSize: size.tiny, fontWeight: '700' },
  verse: { flexDirection: 'row', gap: 7 },
  star: { color: colors.gold, fontSize: size.body, lineHeight: 21 },
  verseText: { flex: 1, color: colors.ink, fontSize: size.note, lineHeight: 20, fontStyle: 'italic' },
}));
