import { useLayoutEffect, useRef } from 'react';
import { Text } from 'react-native';
import type { FitTextProps } from '#/platform/fitText.types';

/** One line that shrinks rather than be cut. */
export function FitText({ least = 0.5, children, ...rest }: FitTextProps) {
  const words = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => {
    const span = words.current!;
    const line = span.parentElement!;
    const shrink = () => {
      span.style.fontSize = '';
      // Not `clientWidth`, which is rounded up too: a part of a point too much, and the end of the line is cut.
      const { paddingLeft, paddingRight } = getComputedStyle(line);
      const room = line.getBoundingClientRect().width - parseFloat(paddingLeft) - parseFloat(paddingRight);
      const share = room / span.getBoundingClientRect().width;
      if (share < 1) span.style.fontSize = `${Math.max(least, share - 0.01) * 100}%`;
    };
    // It tells of the first size, too, before anything is painted: all lines are then measured together.
    const watch = new ResizeObserver(shrink);
    watch.observe(line);
    document.fonts?.addEventListener('loadingdone', shrink);
    return () => {
      watch.disconnect();
      document.fonts?.removeEventListener('loadingdone', shrink);
    };
  }, [children, least]);
  return (
    <Text numberOfLines={1} {...rest}>
      <span ref={words}>{children}</span>
    </Text>
  );
}
