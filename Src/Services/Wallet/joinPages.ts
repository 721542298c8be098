interface Dated {
  createdAt?: string
}

/** Rows without a readable date come last. */
function newestFirst<Row extends Dated>(rows: Row[]): Row[] {
  const timeOf = ({ createdAt = '' }: Row) => Date.parse(createdAt) || 0
  return [...rows].sort((a, b) => timeOf(b) - timeOf(a))
}

/**
 * Merges another page of a history into the loaded rows. New entries shift the pages, so a row can
 * come twice: the copy loaded last wins.
 */
export const joinPages =
  <Row extends Dated>(keyOf: (row: Row) => string) =>
  (rows: Row[], page: Row[]): Row[] =>
    newestFirst([...new Map([...rows, ...page].map((row) => [keyOf(row), row])).values()])
