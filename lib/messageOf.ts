/** What an error says, for logs. Walkers read the texts of `apiErrorMessage`. */
export const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error));
