interface Listener {
  open?: (name: string, attributes: Map<string, string>) => void;
  /** `text` is what came last before the end tag. Only without children is it the element's whole text. */
  close: (name: string, text: string) => void;
}

const PIECES =
  /<!--.*?(?:-->|$)|<!\[CDATA\[(.*?)(?:\]\]>|$)|<(\/?)([^\s<>/!?]+)(?=[\s/>])((?:[^<>"']|"[^"<]*"|'[^'<]*')*?)(\/?)>|([^<]+)/gs;
// The lookbehind only lets a match start at the beginning of a name. Otherwise a long name without a value
// would take quadratic time.
const ATTRIBUTES = /(?<![^\s"'])([^\s="']+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g;

const ENTITIES: Record<string, string> = { lt: '<', gt: '>', quot: '"', apos: "'", amp: '&' };

const decode = (text: string) =>
  text.replace(/&(?:#(\d{1,7})|#x([\da-f]{1,6})|(\w+));/gi, (reference, decimal, hex, name) => {
    if (name) return ENTITIES[name] ?? reference;
    const code = decimal ? Number(decimal) : Number.parseInt(hex, 16);
    return code <= 0x10ffff ? String.fromCodePoint(code) : reference;
  });

const withoutPrefix = (name: string) => name.slice(name.indexOf(':') + 1);

/** Reads an XML document from start to end. Names come without their namespace prefix. */
export function walkXml(document: string, { open, close }: Listener) {
  let text = '';
  for (const [, data, slash, name, attributes = '', isEmpty, plain] of document.matchAll(PIECES)) {
    if (data !== undefined) text += data;
    else if (plain !== undefined) text += decode(plain);
    else if (name !== undefined) {
      if (!slash) {
        const pairs = [...attributes.matchAll(ATTRIBUTES)];
        open?.(withoutPrefix(name), new Map(pairs.map(([, key, a, b]) => [key!, decode(a ?? b ?? '')])));
        text = '';
      }
      if (slash || isEmpty) {
        close(withoutPrefix(name), text.trim());
        text = '';
      }
    }
  }
}
