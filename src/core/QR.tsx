import qrcode from 'qrcode-generator';
import { useMemo } from 'react';
import { View } from 'react-native';

interface Props {
  value: string;
  /** The most that the pattern itself may take; its white edge comes on top. */
  size?: number;
  color?: string;
  label?: string;
}

/** The dark stretches of each line: a view for every module would be a thousand. */
export function stretches(value: string): { from: number; length: number }[][] {
  const code = qrcode(0, 'M');
  code.addData(value);
  code.make();
  const count = code.getModuleCount();
  return Array.from({ length: count }, (_, row) => {
    const found: { from: number; length: number }[] = [];
    for (let at = 0; at < count; at++) {
      if (!code.isDark(row, at)) continue;
      const last = found.at(-1);
      if (last && last.from + last.length === at) last.length++;
      else found.push({ from: at, length: 1 });
    }
    return found;
  });
}

/** A text as a QR code, on white in every theme, so that any camera reads it. */
export function QR({ value, size = 220, color = '#2A0630', label = 'QR code' }: Props) {
  const lines = useMemo(() => stretches(value), [value]);
  const cell = Math.floor(size / lines.length);
  const side = cell * (lines.length + 4);
  return (
    <View
      role="img"
      aria-label={label}
      style={{ width: side, height: side, borderRadius: 14, backgroundColor: '#FFFFFF' }}
    >
      {lines.map((line, row) =>
        line.map(({ from, length }) => (
          <View
            key={`${row}-${from}`}
            style={{
              position: 'absolute',
              top: (row + 2) * cell,
              left: (from + 2) * cell,
              width: length * cell,
              height: cell,
              backgroundColor: color,
            }}
          />
        )),
      )}
    </View>
  );
}
