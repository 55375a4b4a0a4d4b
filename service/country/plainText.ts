/** Lower case without accents and apostrophes, so that "sgurr" finds "Sgùrr". */
export const plainText = (text: string): string =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f'’]/g, '')
    .toLowerCase();
