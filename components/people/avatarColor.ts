const COLOURS = ['#5d7a52', '#0ea5e9', '#10b981', '#a855f7', '#f43f5e', '#e879f9', '#f97316', '#14b8a6'];

/** The avatar colour in lists of people. It depends on the id, to tell people with the same name apart. */
export const avatarColor = (id: string) => COLOURS[id.charCodeAt(0) % COLOURS.length];
