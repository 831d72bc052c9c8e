import { Fragment } from 'react';
import { Text } from 'react-native';
import { markKey } from '#/bible/markTypes';
import { INLINE, useAccent } from '#/bible/reader/looks';
import { useReader, useReaderState } from '#/bible/reader/reader';
import { type CrossRef, shortRef } from '#/bible/xref';
import { Icon } from '#/core/Icon';
import { useMeant } from '#/core/taps';
import { themed } from '#/core/theme';
import { tick } from '#/platform/haptics';

/** What follows the words of a verse in its paragraph. */
interface TailProps {
  n: number;
  size: number;
}

/** A note of the notebook names this verse. */
export function Cited({ n, size }: TailProps) {
  const accent = useAccent();
  const cited = useReaderState(({ notes }) => Boolean(notes[n]?.length));
  return cited && <Text style={{ color: accent, fontSize: 0.8 * size, ...INLINE }}>{'  ✎'}</Text>;
}

export function NoteBadge({ n, size, ink }: TailProps & { ink: string }) {
  const styles = useStyles();
  const { put, state } = useReader();
  const small = Math.max(11, 0.62 * size);
  const open = () => {
    tick();
    const { book, chapter } = state.get();
    put({ openNote: markKey(book, chapter, n) });
  };
  return (
    <Text>
      {'  '}
      <Text
        role="button"
        aria-label="Read my note"
        onPress={useMeant(open)}
        style={[styles.note, { backgroundColor: ink, fontSize: small }]}
      >
        {' '}
        <Icon name="chatbubble-ellipses" size={small} color="#FFFFFF" />
        {' note '}
      </Text>
    </Text>
  );
}

/** No line ends inside a reference. */
const unbroken = (ref: string): string => ref.replaceAll(' ', '\u00a0').replace('–', '\u2060–\u2060');

/** The passages that the verse is linked to, in brackets. */
export function Links({ n, size }: TailProps) {
  const styles = useStyles();
  const accent = useAccent();
  const { put } = useReader();
  const shown = useReaderState((now) => now.refs);
  const links = useReaderState((now) => now.links[n]);
  if (!shown || !links?.length) return null;
  const follow = (list: CrossRef[], i: number) => {
    tick();
    put({ linked: { from: n, list, i } });
  };
  return (
    <Text style={[styles.links, { color: accent, fontSize: Math.max(11, 0.66 * size) }]}>
      {'  ('}
      {links.map((link, i) => (
        <Fragment key={i}>
          {i > 0 && '; '}
          <Link to={link} onPress={() => follow(links, i)} />
        </Fragment>
      ))}
      )
    </Text>
  );
}

function Link({ to, onPress }: { to: CrossRef; onPress(): void }) {
  const styles = useStyles();
  const accent = useAccent();
  return (
    <Text
      role="link"
      style={[styles.link, { textDecorationColor: `${accent}77` }]}
      onPress={useMeant(onPress)}
    >
      {unbroken(shortRef(to))}
    </Text>
  );
}

const useStyles = themed(() => ({
  note: { color: '#FFFFFF', fontFamily: 'System', fontWeight: '700', borderRadius: 8, ...INLINE },
  links: { fontFamily: 'System', fontWeight: '700', ...INLINE },
  link: { textDecorationLine: 'underline', textDecorationStyle: 'dotted' },
}));
