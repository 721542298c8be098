interface Dated {
  createdAt?: string
}

/** What has no date that can be read stands last. */
function newestFirst<Row extends Dated>(rows: Row[]): Row[] {
  const timeOf = ({ createdAt = '' }: Row) => Date.parse(createdAt) || 0
  return [...rows].sort((one, other) => timeOf(other) - timeOf(one))
}

/**
 * Puts a page of a history to the rows that are there. Entries that were made meanwhile shift the
 * pages, so one can come twice: the newer copy takes the place of the former.
 */
export const joinPages =
  <Row extends Dated>(keyOf: (row: Row) => string) =>
  (rows: Row[], page: Row[]): Row[] =>
    newestFirst([...new Map([...rows, ...page].map((row) => [keyOf(row), row])).values()])
