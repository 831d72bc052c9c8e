import { Text } from 'react-native';
import type { Report } from '#/church/problems/data';
import { dotted } from '#/core/format';
import { useUi } from '#/core/kit';
import { phoneDate } from '#/core/months';

/** The part of the app that a report is about, and when it came. */
export function Told({ report: { area, created_at } }: { report: Pick<Report, 'area' | 'created_at'> }) {
  const ui = useUi();
  return <Text style={[ui.mute, { flexShrink: 1 }]}>{dotted(area, phoneDate(created_at, 'time'))}</Text>;
}
