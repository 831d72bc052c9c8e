import { useRef, useState } from 'react';
import { useGone } from '#/core/async';
import { plainError } from '#/core/errors';
import { changeRows } from '#/core/rows';
import { Spoken } from '#/platform/errors';
import { useArea } from '#/shepherds/area';
import { areaChanged, PinNeeded } from '#/shepherds/data';
import { WHAT_CORRECTED } from '#/shepherds/forms';
import { type Draft, problemOf, type Written } from '#/shepherds/report/draft';
import { dropDraft, newestOf } from '#/shepherds/report/drafts';
import { AlreadyThere, storeReport } from '#/shepherds/report/store';
import type { Report, Unit } from '#/shepherds/types';

interface Needs {
  draft: Draft;
  unit: Unit | undefined;
  /** The stored report that the draft was begun from. */
  begun?: Report;
  /** The report was sent once: it says what is new. */
  sentBefore: boolean;
  /** Notes how far storing got. */
  onStep(got: Partial<Draft>): void;
  /** Takes in what somebody else has written since, who had read `before`. */
  onMeet(before: Written, there: Report): void;
  /** Whether something was typed after `draft`. */
  isOlder(draft: Draft): boolean;
  /** Opens the page on which the correction is told. */
  onCorrection(): void;
}

/** Stores the report of a form, with the unit's PIN where it has one. Whatever fails, the form stays as it is. */
export function useStoring({
  unit,
  begun,
  sentBefore,
  onStep,
  onMeet,
  isOlder,
  onCorrection,
  ...shown
}: Needs) {
  const { me, open, saved, say } = useArea();
  const gone = useGone();
  const [busy, setBusy] = useState<'draft' | 'send' | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [there, setThere] = useState<(() => void) | null>(null);
  /** The PINs by unit; null for a unit whose PIN is asked for when the report is saved. */
  const [pins, setPins] = useState<Record<string, string | null>>({});
  /** The save that waits for a PIN. */
  const [waits, setWaits] = useState<{ send: boolean } | null>(null);
  const running = useRef(false);

  async function go(send: boolean, pin = pins[shown.draft.unit ?? ''] ?? null) {
    if (running.current) return;
    const draft = newestOf(shown.draft);
    const problem = problemOf(draft, unit, sentBefore, send);
    setThere(null);
    setError(problem);
    if (problem === WHAT_CORRECTED) onCorrection();
    if (problem || !unit) return;
    running.current = true;
    setBusy(send ? 'send' : 'draft');
    let { mark } = draft;
    const step = (got: Partial<Draft>) => {
      // Its form was closed and opened again, and saves as well: one of the two goes no further.
      if (newestOf(draft).mark !== mark)
        throw new Spoken('This report is being saved already. Try again in a moment.');
      mark = got.mark ?? mark;
      // What is typed while it is on its way is not in the report that gets stored.
      onStep(isOlder(draft) ? { ...got, stored: null } : got);
    };
    try {
      const report = await storeReport({ me, draft, unit, send, pin, step, begun, meet: onMeet });
      if (isOlder(draft)) throw new Spoken('Saved, but not what you have typed since. Save it once more.');
      await dropDraft(draft.id);
      // Whoever goes on with it before it was read again must not find what stood there before.
      changeRows(['sc', 'report', report.id], () => ({ report }));
      areaChanged();
      // Whoever has closed the form meanwhile is at something else.
      if (gone.current) say(send ? 'Report submitted successfully!' : 'Saved as draft');
      else saved(report, send);
    } catch (failure) {
      if (failure instanceof PinNeeded) {
        setWaits({ send });
        return;
      }
      const said = plainError(failure);
      setError(said);
      if (said === WHAT_CORRECTED) onCorrection();
      if (failure instanceof AlreadyThere)
        setThere(() => () => open({ sheet: 'report', report: failure.report }));
    } finally {
      running.current = false;
      setBusy(null);
    }
  }

  return {
    busy,
    error,
    there,
    pins,
    asksPin: waits !== null,
    go: (send: boolean) => void go(send),
    unlocked(id: string, pin: string | null) {
      setPins((before) => ({ ...before, [id]: pin }));
      setWaits(null);
      if (waits) void go(waits.send, pin);
    },
  };
}
