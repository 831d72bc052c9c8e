import type { ComponentProps } from 'react';
import { ReaderContext, useReader } from '#/bible/reader/reader';
import { Sheet } from '#/bible/widgets/Sheet';

/** A sheet is drawn outside the reader's tree, so what is in it gets the reader handed over. */
export function ReaderSheet({ children, ...sheet }: ComponentProps<typeof Sheet>) {
  const reader = useReader();
  return (
    <Sheet {...sheet}>
      <ReaderContext value={reader}>{children}</ReaderContext>
    </Sheet>
  );
}
