import { useLoad } from '#/core/async';
import { Lazily } from '#/core/Lazily';
import { useRows } from '#/core/rows';
import { readCame, readCollection } from '#/shepherds/data';
import { Problem } from '#/shepherds/kit/Problem';
import { SkeletonRows } from '#/shepherds/kit/SkeletonRows';
import { peopleOf } from '#/shepherds/people/data';
import { type Draft, type Page, withCame } from '#/shepherds/report/draft';
import { FieldsPage } from '#/shepherds/report/FieldsPage';
import { MoneyPage } from '#/shepherds/report/MoneyPage';
import { ReviewPage } from '#/shepherds/report/ReviewPage';
import type { Collection, Report, Unit } from '#/shepherds/types';
import { WHO_CAME } from '#/shepherds/whoCame';

interface Props {
  page: Page;
  pages: Page[];
  draft: Draft;
  unit?: Unit;
  report?: Report;
  sentBefore: boolean;
  isFinance: boolean;
  onChange(more: Partial<Draft>): void;
  /** Changes what is stored apart from the report, such as money. */
  onPart(more: Partial<Draft>): void;
}

/** What a page of the report is filled in with. */
export function PageBody({
  page,
  pages,
  draft,
  unit,
  report,
  sentBefore,
  isFinance,
  onChange,
  onPart,
}: Props) {
  const stored = report?.id ?? draft.report;
  const came = useLoad(async () => (stored ? readCame(stored) : []), [stored]);
  const money = useLoad(
    async () => (stored && unit?.kind === 'service' ? readCollection(stored) : null),
    [stored, unit?.kind],
  );
  // Read before its page is reached: the network may be gone by then.
  const people = peopleOf(unit?.id ?? '');
  useRows(people.key, people.read, {
    keep: true,
    when: unit !== undefined && pages.some(({ special }) => special === 'came'),
  });
  if (page.special === 'came') {
    const value = draft.came ?? came.data;
    // Ticking on a list that isn't known would replace it.
    if (!value)
      return came.error ? <Problem text={came.error} onRetry={came.reload} /> : <SkeletonRows count={3} />;
    const tick = (people: string[]) => onChange(withCame(draft, people, value));
    return unit && <Lazily load={WHO_CAME} props={{ unitId: unit.id, value, onChange: tick }} />;
  }
  if (page.special === 'money') {
    return (
      <MoneyPage
        stored={money.data}
        typed={draft.money}
        hidden={stored !== null && !isFinance}
        onType={(key, text) => {
          const { [key]: _, ...others } = draft.money;
          const same = text === String(money.data?.[key as keyof Collection] ?? '');
          onPart({ money: same ? others : { ...others, [key]: text } });
        }}
      />
    );
  }
  if (page.special === 'review')
    return (
      <ReviewPage
        pages={pages}
        draft={draft}
        asksReason={sentBefore}
        onReason={(reason) => onChange({ reason })}
      />
    );
  return (
    <FieldsPage
      fields={page.fields}
      figures={draft.figures}
      notes={draft.notes}
      onFigure={(key, value) => onChange({ figures: { ...draft.figures, [key]: value } })}
      onNote={(key, text) => onChange({ notes: { ...draft.notes, [key]: text } })}
    />
  );
}
