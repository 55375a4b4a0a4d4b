/** Text as searches compare it: "sgurr a mhaim", typed on a phone, finds "Sgùrr a' Mhàim". */
export const searchText = (text: string): string =>
  // Nearly all names do without accents, and there are tens of thousands.
  (/[^\x20-\x7e]/.test(text) ? text.normalize('NFD') : text).replace(/[\u0300-\u036f'’]/g, '').toLowerCase();
