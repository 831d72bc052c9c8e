import { useEffect, useState } from 'react';
import { ActivityIndicator, ScrollView, Text, View } from 'react-native';
import { SERIF } from '#/bible/constants';
import { CROSS_REFERENCE_DATA } from '#/bible/sources';
import { getVersesAsync, isInBuild, notInBuild } from '#/bible/text';
import { Kicker } from '#/bible/widgets/Kicker';
import { Sheet } from '#/bible/widgets/Sheet';
import { type CrossRef, longRef } from '#/bible/xref';
import { BOOKS } from '#/core/books';
import { Icon } from '#/core/Icon';
import { Button } from '#/core/kit';
import { size, themed, useTheme } from '#/core/theme';

const MISSING = 'This verse needs the internet the first time in this version. Try KJV to read it offline.';

interface Props {
  /** The links of verse `from`, and which of them is open. */
  pop: { from: number; list: CrossRef[]; i: number } | null;
  version: string;
  acc: string;
  dark: boolean;
  /** The verse whose links are followed, with its book and chapter. */
  from: string;
  onStep(i: number): void;
  onClose(): void;
}

/** Reads the verses linked to a verse, one after another, without leaving the chapter. */
export function RefSheet({ pop, version, acc, dark, from, onStep, onClose }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const link = pop?.list[pop.i];
  return (
    <Sheet visible={Boolean(link)} onClose={onClose} label="Linked verse">
      {pop && link && (
        <>
          <View style={styles.head}>
            <Icon name="git-network-outline" size={17} color={acc} />
            <Kicker text={`Linked to ${from}`} acc={acc} lines={1} style={styles.from} />
            <Text style={styles.place}>{`${pop.i + 1} of ${pop.list.length}`}</Text>
          </View>
          <View style={[styles.card, dark && { backgroundColor: colors.raised }]}>
            <Text style={styles.title}>
              {longRef(link)} <Text style={styles.version}>{`· ${version}`}</Text>
            </Text>
            <LinkedText link={link} version={version} acc={acc} />
          </View>
          <View style={styles.buttons}>
            <Button
              look="plain"
              title="Previous"
              label="Previous linked verse"
              icon="chevron-back"
              disabled={pop.i === 0}
              onPress={() => onStep(pop.i - 1)}
              style={styles.button}
            />
            {pop.i < pop.list.length - 1 ? (
              <Button
                look="gold"
                title="Next"
                label="Next linked verse"
                after="chevron-forward"
                onPress={() => onStep(pop.i + 1)}
                style={styles.button}
              />
            ) : (
              <Button
                look="gold"
                title="Keep reading"
                label="Close and keep reading"
                icon="checkmark"
                onPress={onClose}
                style={[styles.button, styles.longer]}
              />
            )}
          </View>
          <Text style={styles.source}>{`Cross-references: ${CROSS_REFERENCE_DATA} (CC BY)`}</Text>
        </>
      )}
    </Sheet>
  );
}

function LinkedText({ link, version, acc }: { link: CrossRef; version: string; acc: string }) {
  const styles = useStyles();
  const wanted = `${version} ${link.join(':')}`;
  const [found, setFound] = useState({ wanted: '', text: '' });
  useEffect(() => {
    let asked = true;
    const take = (text: string) => asked && setFound({ wanted, text });
    const [book, chapter, verse, verseEnd] = link;
    const ref = { book: BOOKS[book]?.name ?? '', chapter, verse, ...(verseEnd ? { verseEnd } : null) };
    getVersesAsync(version, ref).then(take, () => take(''));
    return () => {
      asked = false;
    };
  }, [wanted]);
  if (found.wanted !== wanted) {
    return <ActivityIndicator color={acc} style={styles.wait} accessibilityLabel="Loading" />;
  }
  return (
    <ScrollView key={wanted} style={styles.scroll}>
      <Text style={found.text ? styles.text : styles.missing}>
        {found.text || (isInBuild(version) ? MISSING : notInBuild(version))}
      </Text>
    </ScrollView>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  from: { flex: 1 },
  place: { color: colors.mute, fontSize: 13, lineHeight: 18, fontWeight: '700' },
  card: {
    flexShrink: 1,
    gap: 8,
    minHeight: 132,
    padding: 18,
    borderRadius: 18,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  title: { color: colors.ink, fontFamily: SERIF, fontSize: 19, lineHeight: 27, fontWeight: '700' },
  version: { color: colors.mute, fontSize: 14, fontWeight: '400' },
  wait: { marginVertical: 16 },
  scroll: { flexShrink: 1, flexGrow: 0 },
  text: { color: colors.ink, fontFamily: SERIF, fontSize: 17, lineHeight: 28 },
  missing: { color: colors.mute, fontSize: size.body, lineHeight: 22 },
  buttons: { flexDirection: 'row', gap: 12, marginTop: 6 },
  button: { flex: 1, paddingHorizontal: 10 },
  longer: { flex: 1.25 },
  source: { color: colors.mute, fontSize: 11.5, lineHeight: 16, textAlign: 'center' },
}));
