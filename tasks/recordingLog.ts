/** What fails behind the walker's back goes to the developer's log. */
export const logFailure = (what: string, error: unknown) =>
  console.warn(what, error instanceof Error ? error.message : 'Unknown error');
