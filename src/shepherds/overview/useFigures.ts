import { useDay } from '#/core/clock';
import { useRows } from '#/core/rows';
import { readFigures } from '#/shepherds/overview/data';
import { type Days, lastMonth, type PeriodKey, periodRange } from '#/shepherds/periods';

/** The figures of a period, for the whole church or one kind of ministry. */
export function useFigures(period: PeriodKey, custom: Days, kind: string | null) {
  const days = periodRange(period, custom, useDay())!;
  const key = ['sc', 'dashboard', kind, ...(period === 'custom' ? days : [period, days[0]])] as const;
  return useRows(key, () => readFigures(periodRange(period, custom)!, kind), {
    keep: period === 'month' && kind === null,
  });
}

/** Asks for what the dashboard begins with, while the area itself is still being read. */
export function FiguresAhead(): null {
  useFigures('month', lastMonth(), null);
  return null;
}
