const LABEL = /^[a-z\d](?:[a-z\d-]{0,61}[a-z\d])?$/i;

/** Catches typing mistakes before anything is sent. It can't tell whether the address exists. */
export function isPlausibleEmailAddress(text: string): boolean {
  const address = text.trim();
  const [local = '', domain = '', ...rest] = address.split('@');
  if (address.length > 254 || /\s/.test(address) || rest.length > 0) return false;
  if (!local || local.length > 64 || /^\.|\.$|\.\./.test(local)) return false;
  const labels = domain.split('.');
  return labels.length >= 2 && labels.every((label) => LABEL.test(label));
}
