/** The browser's file chooser; empty when it is closed without a choice. Only a touch or key may open it. */
export function chooseFiles(settings: {
  accept: string;
  many?: boolean;
  capture?: boolean;
}): Promise<File[]> {
  return new Promise((resolve) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = settings.accept;
    input.multiple = settings.many ?? false;
    if (settings.capture) input.setAttribute('capture', 'environment');
    input.style.display = 'none';
    const end = (files: File[]) => {
      input.remove();
      resolve(files);
    };
    input.addEventListener('change', () => end([...(input.files ?? [])]));
    input.addEventListener('cancel', () => end([]));
    document.body.append(input);
    input.click();
  });
}
