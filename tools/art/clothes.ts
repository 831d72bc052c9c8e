import { darker, type Face, lighter, path, stroke } from './face.ts';

export const clothesOf = (face: Face): string => {
  const { cloth, accent = lighter(cloth, 0.6), skin } = face;
  const fold = darker(cloth, 0.3);
  const body =
    'M-34 118C-60 134-118 140-146 172C-170 200-178 250-180 300H180C178 250 170 200 146 172C118 140 60 134 34 118C20 146-20 146-34 118Z';
  const base =
    path(body, cloth) +
    stroke('M-118 300C-116 250-112 226-104 206M118 300C116 250 112 226 104 206', fold, 4, 0.5);
  switch (face.clothes) {
    case 'tee':
      return base + stroke('M-40 122C-26 154 26 154 40 122', accent, 7);
    case 'blouse':
      return (
        base +
        path('M-42 120L0 190L42 120C30 112-30 112-42 120Z', skin) +
        stroke('M-43 122L0 192L43 122', accent, 6)
      );
    case 'dress':
      return (
        base +
        path('M-58 128C-40 176 40 176 58 128C30 108-30 108-58 128Z', skin) +
        stroke('M-60 129C-40 180 40 180 60 129', accent, 5)
      );
    case 'shirt':
      return (
        base +
        path('M-30 112L-50 126L-30 164L0 146L30 164L50 126L30 112L0 142Z', lighter(cloth, 0.35)) +
        stroke('M0 148V300', fold, 3, 0.6) +
        [184, 222, 260].map((y) => `<circle cx="7" cy="${y}" r="3.4" fill="${fold}"/>`).join('')
      );
    case 'suit':
      return (
        base +
        path('M-36 118L0 236L36 118C20 104-20 104-36 118Z', '#FFF8EF') +
        path('M-10 146H10L14 160L7 168L13 236L0 260L-13 236L-7 168L-14 160Z', accent) +
        path('M-34 114L-46 124L-26 158L0 142L26 158L46 124L34 114L0 138Z', '#FFFFFF') +
        path(
          'M-44 124L-78 142L-66 176L-78 186L-4 290L0 242ZM44 124L78 142L66 176L78 186L4 290L0 242Z',
          lighter(cloth, 0.09),
          `stroke="${fold}" stroke-width="2.5"`,
        )
      );
    case 'clergy':
      return (
        base +
        path('M-36 104C-38 124-34 140-30 146C-10 158 10 158 30 146C34 140 38 124 36 104Z', cloth) +
        path('M-15 122H15V149C6 152-6 152-15 149Z', '#FFFFFF') +
        `<path d="M0 160V300" stroke="${lighter(cloth, 0.2)}" stroke-width="2.5"/>`
      );
    case 'hoodie':
      return (
        path('M-64 96C-84 130-70 160 0 176S84 130 64 96Z', fold) +
        base +
        path(
          'M-48 114C-84 120-74 156-40 166C-20 172 20 172 40 166C74 156 84 120 48 114C34 148-34 148-48 114Z',
          lighter(cloth, 0.12),
        ) +
        stroke('M-20 166V212M20 166V206', accent, 4)
      );
    case 'kanzu':
      return (
        base +
        stroke('M-38 120C-24 150 24 150 38 120M0 146V236', accent, 8) +
        stroke('M-13 160V222M13 160V222', accent, 3)
      );
    case 'robe':
      return (
        base +
        path('M-46 122L-74 140L-20 300H20L74 140L46 122L0 204Z', accent) +
        path('M-36 118L0 196L36 118C20 106-20 106-36 118Z', '#FFF8EF')
      );
    case 'kitenge':
      return `<pattern id="kitenge" width="54" height="54" patternUnits="userSpaceOnUse" patternTransform="rotate(20)"><rect width="54" height="54" fill="${cloth}"/><circle cx="27" cy="27" r="18" fill="${accent}"/><circle cx="27" cy="27" r="11" fill="${darker(cloth, 0.35)}"/><circle cx="27" cy="27" r="5" fill="${lighter(accent, 0.5)}"/><path d="M0 0L9 0L0 9ZM54 0L45 0L54 9ZM0 54L9 54L0 45ZM54 54L45 54L54 45Z" fill="${accent}"/></pattern>${path(body, 'url(#kitenge)')}${face.woman ? path('M-56 127C-40 172 40 172 56 127C30 108-30 108-56 127Z', skin) : path('M-34 118L0 176L34 118C20 106-20 106-34 118Z', skin)}${stroke(face.woman ? 'M-58 128C-40 176 40 176 58 128' : 'M-36 119L0 180L36 119', accent, 7)}`;
  }
};
