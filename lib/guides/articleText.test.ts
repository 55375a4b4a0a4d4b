import { expect, test } from 'vitest';
import { cpuTimeMs } from '@/lib/testing/cpuTime';
import { extractTOC, normaliseGuideArticle, readArticle } from './article';
import { type GuideBlock, parseHTMLToBlocks } from './articleText';
import { parseInline } from './inlineText';
import { decodeEntities, stripTags } from './markup';

test.each([
  ['&amp;lt;', '&lt;'],
  ['&#x1F600;&#128512;', '😀😀'],
  ['&#1114112; &eacute; &AMP;', '&#1114112; &eacute; &AMP;'],
])('%s reads %s', (written, text) => {
  expect(decodeEntities(written)).toBe(text);
});

test('what looks like a tag and is none stays', () => {
  expect(stripTags('<p>5 < 6 <> 7</p><b>!')).toBe('5  7!');
  expect(stripTags('a <> b < c')).toBe('a <> b < c');
});

test.each([
  ['<b class="x">Bold</b>', [{ t: 'text', s: 'Bold' }]],
  [
    'a<br />b',
    [
      { t: 'text', s: 'a' },
      { t: 'text', s: 'b' },
    ],
  ],
  ['<code>&lt;p&gt;</code>', [{ t: 'text', s: '&lt;p&gt;', code: true }]],
  ['<a class="y" href="">none</a>', [{ t: 'link', s: 'none', href: '' }]],
  ['<strong>Two <a href="/x">links</a></b>', [{ t: 'text', s: 'Two links', bold: true }]],
  ['&nbsp;', [{ t: 'text', s: '\u00a0' }]],
  ['<b> </b> \n', [{ t: 'text', s: ' ', bold: true }]],
  ['<constructor>No look</constructor>', [{ t: 'text', s: 'No look' }]],
  ['<?xml:namespace prefix="o" />Pasted', [{ t: 'text', s: 'Pasted' }]],
  ['<em>never closed', [{ t: 'text', s: 'never closed' }]],
])('%s in a line', (html, runs) => {
  expect(parseInline(html)).toEqual(runs);
});

const kinds = (blocks: GuideBlock[]) => blocks.map(({ btype }) => btype).join(' ');

test.each([
  ['loose text and <div>a box</div>', ''],
  [
    '<image-card src="/a.jpg"/><h2>Escape routes</h2><p>Left.</p><image-card src="/b.jpg"></image-card>',
    'image heading para image',
  ],
  ['<pre>plain</pre><h3>After it</h3><p>Text</p>', 'para heading para'],
  ['<p><a class="btn btn-orange" href="/map">Open the map</a></p><hr/><hr class="x">', 'cta hr'],
  ['<table><tr><td><p>Inside</p></td></tr></table><blockquote><p>Said</p></blockquote>', 'table blockquote'],
  ['<table><thead><tr><th>Hill</th></tr></thead><tbody><tr><td></td></tr></tbody></table>', ''],
  ['<ul><li><a href="/1">Skiddaw: 931m</a></li><li><a href="/2">Latrigg: 368m</a></li></ul>', 'ul'],
  ['<ul><li><a href="/1">Map</a>: where</li><li><a href="/2">Boots</a>: how</li></ul>', 'resourceGrid'],
])('%s', (html, expected) => {
  expect(kinds(parseHTMLToBlocks(html))).toBe(expected);
});

test('a list keeps its last point after a list inside it, and with a "<" in it', () => {
  const [list] = parseHTMLToBlocks('<ul><li><p>A</p><ul><li>A1</li></ul></li><li>Cloud < 500 m</li></ul>');
  expect(list).toEqual({
    btype: 'ul',
    items: ['A', 'A1', 'Cloud  500 m'].map((s) => [{ t: 'text', s }]),
  });
});

test('three hills with their heights become a grid, each with its own link', () => {
  const hills = ['Skiddaw: 931m', 'Latrigg: 368m', 'Carl Side: 746m'];
  const points = hills.map((hill, at) => `<li><a href="/fells/${at}">${hill}</a></li>`).join('');
  expect(parseHTMLToBlocks(`<ul>${points}</ul>`)).toMatchObject([
    { btype: 'hillGrid', pills: [{ name: 'Skiddaw', detail: '931m', href: '/fells/0' }, {}, {}] },
  ]);
  expect(kinds(parseHTMLToBlocks(`<ol>${points}</ol>`))).toBe('ol');
});

test.each(['<b>', '<ul>', '<p>', '<table>', '<', '<a href="', '<li><p', '<li> '])(
  'a card of nothing but "%s" takes no longer than another',
  (tag) => {
    const html = tag.repeat(100_000 / tag.length);
    expect(cpuTimeMs(() => parseHTMLToBlocks(`${html}<p>${html}</p>`))).toBeLessThan(1500);
  },
);

test('an article lists its headings and keeps within its budget of text', () => {
  const card = (htmlContent: string) => ({ type: 'textCard', attrs: { htmlContent } });
  const article = normaliseGuideArticle({
    title: ' Winter skills ',
    updatedAt: 'yesterday',
    nodes: [
      card(`<h1>No</h1><h2>Axe</h2><ul><li><h2>No</h2></li></ul><p>${'word '.repeat(299)}</p>`),
      { type: 3 },
      { type: 'featureGrid', attrs: [] },
      card('<h4>No</h4><h3>Crampons</h3>'),
    ],
  })!;
  expect(article).toMatchObject({ title: 'Winter skills', updatedAt: null });
  const { headings, minutes, parts } = readArticle(article);
  expect(headings).toEqual(['Axe', 'Crampons']);
  expect(extractTOC(article.nodes)).toEqual(headings);
  expect(minutes).toBe(2);
  expect(parts.map(({ startHeadingIndex }) => startHeadingIndex)).toEqual([0, 1, 1]);

  const long = Array.from({ length: 25 }, () => card('x'.repeat(100_000)));
  const cut = normaliseGuideArticle({ title: 'Long', nodes: long })!;
  expect(cut.nodes).toHaveLength(25);
  expect(cut.nodes.filter(({ attrs }) => attrs.htmlContent)).toHaveLength(20);
  expect(normaliseGuideArticle({ title: ' ' })).toBeNull();
});
