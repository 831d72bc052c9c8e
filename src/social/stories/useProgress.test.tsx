// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react';
import { useState } from 'react';
import { Animated } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { Layer, LayerHost } from '#/core/Layer';
import { useProgress } from '#/social/stories/useProgress';

// In a test every animation would be over at once.
vi.hoisted(() => vi.stubEnv('NODE_ENV', 'development'));
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const STORIES = ['a', 'b', 'c'];

function Viewer() {
  const [at, setAt] = useState(0);
  const progress = useProgress(STORIES[at] ?? '', 1000, at < STORIES.length, () => setAt(at + 1));
  return (
    <Layer>
      <Animated.View key={at} style={{ opacity: progress }} />
      <Animated.Text>{at}</Animated.Text>
    </Layer>
  );
}

test('stories in a layer follow each other by themselves', async () => {
  vi.useFakeTimers();
  const { container } = render(
    <>
      <Viewer />
      <LayerHost />
    </>,
  );
  for (const so of [1, 2, 3]) {
    await act(() => vi.advanceTimersByTimeAsync(1100));
    expect(container.textContent).toBe(String(so));
  }
});
