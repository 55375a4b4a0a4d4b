const COLOURS = ['#5d7a52', '#0ea5e9', '#10b981', '#a855f7', '#f43f5e', '#e879f9', '#f97316', '#14b8a6'];

/** Of a walker without a picture, where people are offered: two of one name are told apart. */
export const avatarColor = (id: string) => COLOURS[id.charCodeAt(0) % COLOURS.length];
