/** What a form has changed of a row. Only that is stored: what somebody else has changed meanwhile stays theirs. */
export const changesIn = <Row extends object>(before: Row, after: Row): Partial<Row> =>
  Object.fromEntries(
    Object.entries(after).filter(([column, value]) => value !== before[column as keyof Row]),
  ) as Partial<Row>;
