import { useEffect, useState } from 'react';
import { onInterlinearProgress, type Progress } from '#/bible/interlinear';
import { Fact } from '#/bible/widgets/Fact';

/** How far the Hebrew and Greek words are kept on the device; nothing before their download has begun. */
export function OfflineBadge() {
  const [{ done, total, complete }, follow] = useState<Progress>({ done: 0, total: 0, complete: false });
  useEffect(() => onInterlinearProgress(follow), []);
  if (complete) return <Fact icon="cloud-done-outline" text="Saved for offline" />;
  if (!total) return null;
  const percent = Math.min(99, Math.round((done / total) * 100));
  return <Fact icon="cloud-download-outline" text={`Saving for offline ${percent}%`} />;
}
