const LABEL = /^[a-z\d](?:[a-z\d-]{0,61}[a-z\d])?$/i;

/** Catches slips of the finger before anything is sent; whether an address exists only a mail can tell. */
export function isPlausibleEmailAddress(text: string): boolean {
  const address = text.trim();
  const [local = '', domain = '', ...rest] = address.split('@');
  if (address.length > 254 || /\s/.test(address) || rest.length > 0) return false;
  if (!local || local.length > 64 || /^\.|\.$|\.\./.test(local)) return false;
  const labels = domain.split('.');
  return labels.length >= 2 && labels.every((label) => LABEL.test(label));
}
