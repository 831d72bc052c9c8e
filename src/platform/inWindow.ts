type Told = (inWindow: boolean) => void;

const told = new Map<Element, Set<Told>>();
let watch: IntersectionObserver | undefined;

/** For browsers: tells whether any part of an element stands in the window, now and whenever that changes. */
export function onInWindow(element: Element, run: Told): () => void {
  if (typeof IntersectionObserver === 'undefined') return () => {};
  // One for the whole page: each has a price of its own in every frame.
  watch ??= new IntersectionObserver((all) => {
    for (const { target, isIntersecting } of all)
      for (const each of told.get(target) ?? []) each(isIntersecting);
  });
  const runs = told.get(element) ?? new Set();
  told.set(element, runs.add(run));
  // Whoever comes later is told only when it begins anew.
  watch.unobserve(element);
  watch.observe(element);
  return () => {
    runs.delete(run);
    if (runs.size || !told.delete(element)) return;
    watch?.unobserve(element);
  };
}
