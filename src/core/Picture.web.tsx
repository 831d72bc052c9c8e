import { StyleSheet, View } from 'react-native';
import type { PictureProps } from '#/core/picture.types';
import { usePictureAgain } from '#/core/pictureAgain';
import { addressOf } from '#/platform/source';

/** A browser keeps and shrinks pictures by itself. */
export const Picture = ({
  source,
  label = '',
  fit = 'cover',
  blur,
  style,
  onLoad,
  onError,
}: PictureProps) => {
  const name = typeof source === 'object' ? source.uri : source;
  const { attempt, fail } = usePictureAgain(name);
  return (
    <View style={[styles.box, style]}>
      <img
        key={`${attempt} ${name}`}
        // Before its address, or it would load at once: what nobody sees yet would hold up what somebody waits for.
        loading={typeof source === 'object' ? 'lazy' : undefined}
        src={addressOf(source)}
        alt={label}
        decoding="async"
        draggable={false}
        onLoad={onLoad}
        onError={(event) => {
          // A browser would draw the sign of a broken picture.
          event.currentTarget.style.visibility = 'hidden';
          fail();
          onError?.();
        }}
        style={{
          position: 'absolute',
          width: '100%',
          height: '100%',
          objectFit: fit,
          filter: blur ? `blur(${blur}px)` : undefined,
        }}
      />
    </View>
  );
};

const styles = StyleSheet.create({ box: { overflow: 'hidden' } });
