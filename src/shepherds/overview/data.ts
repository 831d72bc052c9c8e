import { backend, done, rows } from '#/core/backend';
import { once } from '#/core/once';
import { refreshRows } from '#/core/rows';
import { pushFor } from '#/notices/push';
import type { Figures } from '#/shepherds/overview/figures';
import type { Days } from '#/shepherds/periods';

export const readFigures = async ([p_from, p_to]: Days, p_kind: string | null): Promise<Figures> =>
  rows(await backend().rpc('sc_dashboard', { p_from, p_to, p_kind })) as unknown as Figures;

/** Shows the church the figures of some days, and tells everybody. */
export async function publish(title: string, [from, to]: Days): Promise<void> {
  const label = title.trim();
  const figures = { p_label: label, p_from: from, p_to: to };
  await once(
    ['figures', figures],
    async (p_id) => done(await backend().rpc('sc_publish', { ...figures, p_id })),
    () => {},
  );
  refreshRows(['sc', 'celebrating']);
  pushFor({
    sc_published: `h-${from}-${to}-${label}`,
    title: `🙌 ${label}: celebrating God’s goodness`,
    body: 'See the souls won, baptisms and new communities in the app.',
  });
}
