import { readRoster } from '#/church/serving/data';
import { refreshRows, useRows } from '#/core/rows';

const KEY = ['roster'] as const;

export const useRoster = () => useRows(KEY, readRoster, { keep: true });
export const refreshRoster = (): void => refreshRows(KEY);
