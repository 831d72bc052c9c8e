import { backend, rowOrNull, rows } from '#/core/backend';
import { info } from '#/core/crash';
import type { Database } from '#/core/database';
import { clip } from '#/core/format';
import { LENGTHS } from '#/core/lengths';
import { addOnce } from '#/core/once';
import { cardsOf } from '#/core/people';
import { upload } from '#/core/uploads';
import { pushFor } from '#/notices/push';
import { Spoken } from '#/platform/errors';

export type Report = Database['public']['Tables']['problem_reports']['Row'];

export const PROBLEM_AREAS = [
  'Chat',
  'Inbox',
  'Calls',
  'Bible',
  'Devotions',
  'Sermons',
  'Stories',
  'Giving',
  'Signing in',
  'Something else',
].map((name) => ({ key: name, label: name }));

const SHOTS = 'reports';

const newest = () => backend().from('problem_reports').select('*').order('created_at', { ascending: false });

export const readMyReports = async (me: string): Promise<Report[]> =>
  rows(await newest().eq('user_id', me).limit(20));

/** For leaders, with who wrote them. */
export async function readReports(): Promise<(Report & { name?: string })[]> {
  const reports = rows(await newest().limit(80));
  const cards = await cardsOf(
    reports.map(({ user_id }) => user_id),
    'id, name',
  );
  return reports.map((report) => ({ ...report, name: cards.get(report.user_id)?.name }));
}

interface NewReport {
  body: string;
  area: string | null;
  /** A picture on this phone. */
  shot: string | null;
}

/** Stores a report, and tells the leaders. */
export async function sendReport(me: string, { body, area, shot }: NewReport): Promise<void> {
  const shot_path = shot && (await upload(SHOTS, `${me}/${Date.now()}.jpg`, shot, 'image/jpeg'));
  const row = {
    body: clip(body, LENGTHS.problem_reports.body),
    area,
    shot_path,
    info: clip(info(), LENGTHS.problem_reports.info),
  };
  pushFor({ problem: await addOnce('problem_reports', row, { body, area, shot }) });
}

/** The first answer stands: its member may have read it already. */
export async function markFixed(id: string, reply: string): Promise<void> {
  const change = {
    fixed_at: new Date().toISOString(),
    reply: clip(reply.trim(), LENGTHS.problem_reports.reply) || null,
  };
  const reports = () => backend().from('problem_reports');
  const open = reports().update(change).eq('id', id).is('fixed_at', null);
  if (rows(await open.select('id')).length) return;
  // The same answer may be this leader's own, sent again because nothing came back.
  const there = rowOrNull(await reports().select('reply').eq('id', id).maybeSingle());
  if (there?.reply !== change.reply) throw new Spoken('Another leader has marked this as fixed meanwhile.');
}

/** An address of a screenshot that opens for an hour. */
export async function shotLink(path: string): Promise<string> {
  return rows(await backend().storage.from(SHOTS).createSignedUrl(path, 3600)).signedUrl;
}
