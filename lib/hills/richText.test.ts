import { expect, test } from 'vitest';
import { parseRichDescription } from './richText';

test.each([
  [
    '<p>Over&nbsp;3,000 <b>feet</b>.<br/> Cold &#38; high.</p>',
    [{ text: 'Over 3,000 feet .\nCold & high.' }],
  ],
  [
    '<P class="x"><a href="/guides">All guides</a></P>',
    [{ text: 'All guides', href: 'https://scarrowden.example/guides' }],
  ],
  ['<p><a href="http://hills.example">Plain http</a></p>', [{ text: 'Plain http' }]],
  ['<p><a href="javascript:alert(1)">Run</a></p>', [{ text: 'Run' }]],
  ['<pre>no paragraph</pre>', [{ text: 'no paragraph' }]],
  ['<p> </p><p><br></p>', []],
  ['<p>&#99999999; &amp;lt;</p>', [{ text: '&#99999999; <' }]],
])('%s', (html, blocks) => {
  expect(parseRichDescription(html)).toEqual(blocks);
});
