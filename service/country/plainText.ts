/** Names without accents and apostrophes, in small letters: "sgurr" finds "Sgùrr". */
export const plainText = (text: string): string =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f'’]/g, '')
    .toLowerCase();
