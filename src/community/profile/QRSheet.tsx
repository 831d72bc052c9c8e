import { Text, View } from 'react-native';
import { findMe } from '#/community/profile/page';
import { scannerAvailable } from '#/community/profile/QRScanner';
import { Avatar } from '#/core/Avatar';
import { quietly } from '#/core/async';
import { firstName } from '#/core/format';
import { Button, useUi } from '#/core/kit';
import type { MemberCard } from '#/core/people';
import { QR } from '#/core/QR';
import { linkFor } from '#/core/routes';
import { BottomSheet } from '#/core/sheets';
import { GOLD, size, themed } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';
import { shareText } from '#/platform/share';

interface Props {
  card: Partial<MemberCard>;
  onClose(): void;
  onScan(): void;
}

/** A member's page as a code that any phone's camera reads. */
export function QRSheet({ card, onClose, onScan }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { id, name, username, avatar_path, is_verified } = card;
  const link = linkFor(`profile/${id}`);
  return (
    <BottomSheet title="Profile QR code" max={0.96} onClose={onClose}>
      <View style={styles.panel}>
        <View style={styles.face}>
          <Avatar path={avatar_path} name={name ?? 'Member'} size={64} />
        </View>
        <VerifiedName numberOfLines={3} name={name || 'Member'} verified={is_verified} style={styles.name} />
        {username ? <Text style={styles.handle}>@{username}</Text> : null}
        <QR value={link} size={210} label={`QR code of ${name || 'Member'}`} />
        <View style={styles.brand}>
          <View style={styles.dot} />
          <Text style={styles.handle}>Halvo Orvane · Didaru Zodevod</Text>
        </View>
      </View>
      <Text style={[ui.mute, styles.center]}>
        Anyone can scan this with their phone camera to find {firstName(name, 'me')} in the app.
      </Text>
      <Button
        title="Share"
        look="gold"
        icon="share-outline"
        onPress={() => quietly(() => shareText(`${findMe(card, ':')}\n${link}`))}
      />
      {scannerAvailable() && <Button title="Scan a code" icon="scan-outline" look="plain" onPress={onScan} />}
    </BottomSheet>
  );
}

const useStyles = themed(() => ({
  panel: {
    alignItems: 'center',
    gap: 4,
    marginTop: 34,
    paddingTop: 42,
    paddingBottom: 16,
    borderRadius: 24,
    backgroundColor: '#FFFFFF',
  },
  face: {
    position: 'absolute',
    top: -36,
    padding: 4,
    borderRadius: 40,
    borderWidth: 2,
    borderColor: GOLD,
    backgroundColor: '#FFFFFF',
  },
  name: { color: '#2A0A2E', fontSize: size.title, fontWeight: '800', textAlign: 'center' },
  handle: { color: '#74607A', fontSize: size.small },
  brand: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 7, height: 7, borderRadius: 4, backgroundColor: GOLD },
  center: { textAlign: 'center' },
}));
