/**
 * What a form has changed of a row. Only that is stored: what somebody else has changed meanwhile stays theirs. What was
 * `sent` before may be stored, too, though it failed: only its answer was lost.
 */
export const changesIn = <Row extends object>(before: Row, after: Row, sent = before): Partial<Row> =>
  Object.fromEntries(
    Object.entries(after).filter(([column, value]) =>
      [before, sent].some((row) => value !== row[column as keyof Row]),
    ),
  ) as Partial<Row>;
