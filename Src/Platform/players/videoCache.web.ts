/** Nothing to do: the browser manages its own cache. */
export async function limitVideoCache(): Promise<void> {}
