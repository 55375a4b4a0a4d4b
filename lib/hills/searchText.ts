/** Normalises a text for searches, so that "sgurr a mhaim" finds "Sgùrr a' Mhàim". */
export const searchText = (text: string): string =>
  // Normalising is slow, and nearly all of the tens of thousands of names have no accents.
  (/[^\x20-\x7e]/.test(text) ? text.normalize('NFD') : text).replace(/[\u0300-\u036f'’]/g, '').toLowerCase();
