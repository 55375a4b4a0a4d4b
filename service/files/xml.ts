interface Listener {
  open?: (name: string, attributes: Map<string, string>) => void;
  /** With the text that stood last before the end, which is the element's own when it has no others in it. */
  close: (name: string, text: string) => void;
}

const PIECES =
  /<!--.*?(?:-->|$)|<!\[CDATA\[(.*?)(?:\]\]>|$)|<(\/?)([^\s<>/!?]+)(?=[\s/>])((?:[^<>"']|"[^"<]*"|'[^'<]*')*?)(\/?)>|([^<]+)/gs;
// Each name is tried from its beginning only: a long one without a value would take the square of its length.
const ATTRIBUTES = /(?<![^\s"'])([^\s="']+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g;

const ENTITIES: Record<string, string> = { lt: '<', gt: '>', quot: '"', apos: "'", amp: '&' };

const decode = (text: string) =>
  text.replace(/&(?:#(\d{1,7})|#x([\da-f]{1,6})|(\w+));/gi, (reference, decimal, hex, name) => {
    if (name) return ENTITIES[name] ?? reference;
    const code = decimal ? Number(decimal) : Number.parseInt(hex, 16);
    return code <= 0x10ffff ? String.fromCodePoint(code) : reference;
  });

const withoutPrefix = (name: string) => name.slice(name.indexOf(':') + 1);

/** Walks through a document from its beginning to its end. Names come without their prefixes. */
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
