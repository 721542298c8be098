/** The browser keeps its own cache. */
export async function limitVideoCache(): Promise<void> {}
