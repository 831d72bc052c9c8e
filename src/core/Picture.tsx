import { Image } from 'expo-image';
import type { PictureProps } from '#/core/picture.types';
import { usePictureAgain } from '#/core/pictureAgain';

/**
 * A picture, first of all one from the network: it is decoded no larger than it is drawn, and the phone keeps it, so
 * that nobody pays twice for it.
 */
export const Picture = ({ source, label, fit = 'cover', blur, style, onLoad, onError }: PictureProps) => {
  const { attempt, fail } = usePictureAgain(typeof source === 'object' ? source.uri : source);
  return (
    <Image
      key={attempt}
      source={source}
      // A row that a list uses again must not show the picture before.
      recyclingKey={typeof source === 'object' ? source.uri : null}
      contentFit={fit}
      blurRadius={blur}
      cachePolicy="disk"
      // Not `accessible`: in a row that can be pressed, screen readers would stop at the picture, too.
      accessibilityLabel={label}
      style={style}
      onLoad={onLoad}
      onError={() => {
        fail();
        onError?.();
      }}
    />
  );
};
