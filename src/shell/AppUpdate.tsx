import { lazy, Suspense, useEffect, useState } from 'react';
import { type AppPackage, newPackage } from '#/shell/appPackage';

/** No browser is offered one, and few starts of a phone: it stays out of what every start loads. */
const UpdateOffer = lazy(() =>
  import('#/shell/UpdateOffer').then((module) => ({ default: module.UpdateOffer })),
);

/** Looks for a newer app package, once the intro is over. */
export function AppUpdate({ ready }: { ready: boolean }) {
  const [found, setFound] = useState<AppPackage | null>(null);
  useEffect(() => {
    if (!ready) return;
    let wanted = true;
    newPackage().then((news) => {
      if (wanted && news) setFound(news);
    });
    return () => {
      wanted = false;
    };
  }, [ready]);
  return (
    found && (
      <Suspense>
        <UpdateOffer news={found} onClose={() => setFound(null)} />
      </Suspense>
    )
  );
}
