/** Until the chooser is open, the second half of a double tap still reaches the page. */
const OPENS_MS = 1000;

/** The browser's file chooser; empty when it is closed without a choice. Only a touch or key may open it. */
export function chooseFiles(settings: {
  accept: string;
  many?: boolean;
  /** Opens a phone's camera: the one that looks at the member, or the other. */
  capture?: 'user' | 'environment' | false;
}): Promise<File[]> {
  return new Promise((resolve) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = settings.accept;
    input.multiple = settings.many ?? false;
    if (settings.capture) input.setAttribute('capture', settings.capture);
    input.style.display = 'none';
    const began = performance.now();
    const touched = () => {
      if (performance.now() - began > OPENS_MS) end([]);
    };
    const end = (files: File[]) => {
      window.removeEventListener('pointerdown', touched);
      input.remove();
      resolve(files);
    };
    input.addEventListener('change', () => end([...(input.files ?? [])]));
    input.addEventListener('cancel', () => end([]));
    // Before iOS 16.4 Safari doesn't tell, but nobody can touch the page until the chooser is closed.
    window.addEventListener('pointerdown', touched);
    document.body.append(input);
    input.click();
  });
}
