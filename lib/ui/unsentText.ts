/**
 * What stays in a text field after its text was sent. Words that the user has added in the meantime stay alone, so that
 * the sent part isn't sent again. If the user has changed the sent part itself, the whole text stays.
 */
export function unsentText(text: string, sent: string): string {
  const now = text.trimStart();
  const added = now.slice(sent.length);
  return now.startsWith(sent) && /^(\s|$)/.test(added) ? added.trimStart() : text;
}
