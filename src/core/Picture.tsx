import { Image } from 'expo-image';
import type { PictureProps } from '#/core/picture.types';

/**
 * A picture, first of all one from the network: it is decoded no larger than it is drawn, and the phone keeps it, so
 * that nobody pays twice for it.
 */
export const Picture = ({ source, label, fit = 'cover', blur, style, onLoad, onError }: PictureProps) => (
  <Image
    source={source}
    // A row that a list uses again must not show the picture before.
    recyclingKey={typeof source === 'object' ? source.uri : null}
    contentFit={fit}
    blurRadius={blur}
    cachePolicy="disk"
    accessible={label !== undefined}
    accessibilityLabel={label}
    style={style}
    onLoad={onLoad}
    onError={onError}
  />
);
