import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { BigPicture } from '#/community/profile/BigPicture';
import { readCard } from '#/community/profile/data';
import { badgeOf, memberSince } from '#/community/profile/page';
import { Avatar } from '#/core/Avatar';
import { firstName } from '#/core/format';
import { Button, OnlineDot, Press, useUi } from '#/core/kit';
import { useGoTo } from '#/core/navigation';
import { Picture } from '#/core/Picture';
import type { MemberCard } from '#/core/people';
import { useRows } from '#/core/rows';
import { hasBackend } from '#/core/settings';
import { BottomSheet } from '#/core/sheets';
import { GOLD, radius, size, themed } from '#/core/theme';
import { avatarUrl } from '#/core/uploads';
import { VerifiedName } from '#/core/Verified';
import { useSeen } from '#/social/presence';

interface Props {
  /** What is known of the member until their card has come. */
  person: Partial<MemberCard>;
  myId?: string;
  onClose(): void;
  onMessage(person: Partial<MemberCard>): void;
  onEdit(): void;
}

/** A member in short, over whatever page names them. */
export function ProfileSheet({ person, myId, onClose, onMessage, onEdit }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const goTo = useGoTo();
  const [picture, setPicture] = useState<string | null>(null);
  const read = useRows(['profile', person.id, 'card'], () => readCard(person.id!), {
    when: hasBackend && Boolean(person.id),
  });
  const card = { ...person, ...read.data };
  const own = myId !== undefined && myId === card.id;
  const { online, line } = useSeen(own ? null : card.id);
  const [cover, face] = [avatarUrl(card.cover_path), avatarUrl(card.avatar_path)];
  const name = card.name || 'Member';
  const badge = badgeOf(card);
  return (
    <BottomSheet title="Profile" onClose={onClose}>
      <View style={styles.cover}>
        {cover && (
          <Press aria-label="Cover photo" onPress={() => setPicture(cover)} style={StyleSheet.absoluteFill}>
            <Picture source={{ uri: cover }} style={StyleSheet.absoluteFill} />
          </Press>
        )}
      </View>
      <Press
        aria-label={face ? 'Profile picture. Tap to see it bigger' : name}
        disabled={!face}
        onPress={() => setPicture(face)}
        style={styles.face}
      >
        <Avatar path={card.avatar_path} name={name} size={104} />
        {online && <OnlineDot size={18} style={styles.dot} />}
      </Press>
      <View style={styles.words}>
        <VerifiedName numberOfLines={3} name={name} verified={card.is_verified} style={styles.name} />
        {card.username ? <Text style={ui.mute}>@{card.username}</Text> : null}
        {!own && (online || line) ? <Text style={ui.mute}>{online ? '● online' : line}</Text> : null}
        {badge ? <Text style={styles.badge}>{badge}</Text> : null}
        {read.loading && !read.data ? (
          <ActivityIndicator />
        ) : (
          <Text style={[ui.body, styles.center]}>
            {card.bio || (own ? 'Add a short bio so the church family knows you.' : 'No bio yet.')}
          </Text>
        )}
        {card.created_at ? <Text style={ui.mute}>{memberSince(card.created_at)}</Text> : null}
      </View>
      {myId && card.id ? (
        <>
          <Button
            title={own ? 'Open my profile page' : 'View profile, photos and videos'}
            outline
            onPress={() => {
              onClose();
              goTo('profile', { id: card.id });
            }}
          />
          <Button
            title={own ? 'Edit my profile' : 'Message privately'}
            onPress={() => (own ? onEdit() : onMessage(card))}
          />
        </>
      ) : (
        <Text style={[ui.mute, styles.center]}>
          Sign in to send {firstName(card.name, 'them')} a private message.
        </Text>
      )}
      {picture && <BigPicture uri={picture} onClose={() => setPicture(null)} />}
    </BottomSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  cover: { height: 110, overflow: 'hidden', borderRadius: radius.card, backgroundColor: colors.headerMid },
  face: {
    alignSelf: 'center',
    marginTop: -66,
    padding: 4,
    borderRadius: 60,
    borderWidth: 3,
    borderColor: GOLD,
    backgroundColor: colors.card,
  },
  dot: { position: 'absolute', right: 8, bottom: 8 },
  words: { alignItems: 'center', gap: 4 },
  name: { color: colors.ink, fontSize: size.big, fontWeight: '900' },
  badge: { color: colors.primary, fontSize: size.note, fontWeight: '800' },
  center: { textAlign: 'center' },
}));
