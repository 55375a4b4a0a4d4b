import { gunzipSync } from 'node:zlib';
import { VectorTile } from '@mapbox/vector-tile';
import { PbfReader } from 'pbf';
import { afterEach, expect, it, vi } from 'vitest';
import { createTestService } from '../testing';

const DERWENT_WATER = '11/1006/651';

afterEach(() => vi.useRealTimers());

async function signedIn() {
  const { app, signIn, send } = createTestService();
  const { token } = await signIn();
  const get = (path: string, headers = { Authorization: `Bearer ${token}` }) =>
    app.request(path, { headers });
  return { app, send, token, get };
}

const bytesOf = async (reply: Response) => new Uint8Array(await reply.arrayBuffer());

it('cuts map tiles that hold the lakes, roads and places of their area', async () => {
  const { app } = createTestService();
  const reply = await app.request(`/api/mobile/scarrowden-tiles/${DERWENT_WATER}`);
  const { layers } = new VectorTile(new PbfReader(await bytesOf(reply)));
  const names = (layer: string) =>
    Array.from({ length: layers[layer]!.length }, (_, at) => layers[layer]!.feature(at).properties.name);
  expect(names('water')).toContain('Derwent Water');
  expect(names('place')).toContain('Keswick');
  expect(names('road')).toContain('B5289');
  expect((await app.request('/api/mobile/scarrowden-tiles/12/5000/1')).status).toBe(404);
  expect((await app.request('/api/mobile/scarrowden-tiles/15/1/1')).status).toBe(404);
});

it('publishes styles that draw only what the tiles hold and write only in fonts that are served', async () => {
  const { app, get } = await signedIn();
  const { styles } = (await (await get('/api/mobile/map-config')).json()) as {
    styles: { id: string; name: string; thumbnail: string; styleJson: string }[];
  };
  expect(styles.map(({ id, name }) => [id, name])).toEqual([
    ['light', 'Scarrowden Light'],
    ['dark', 'Scarrowden Dark'],
  ]);
  const inTiles = new Set<string>();
  for (const tile of ['7/62/40', DERWENT_WATER, '7/61/41']) {
    const reply = await app.request(`/api/mobile/scarrowden-tiles/${tile}`);
    for (const name of Object.keys(new VectorTile(new PbfReader(await bytesOf(reply))).layers))
      inTiles.add(name);
  }
  for (const { styleJson, thumbnail } of styles) {
    const { sources, layers } = JSON.parse(styleJson);
    for (const layer of layers) {
      if (layer.source) expect(Object.keys(sources)).toContain(layer.source);
      if (layer['source-layer']) expect([...inTiles]).toContain(layer['source-layer']);
      for (const font of layer.layout?.['text-font'] ?? []) {
        expect((await app.request(`/api/mobile/map-fonts/${encodeURI(font)}/0-255.pbf`)).status).toBe(200);
      }
    }
    expect((await app.request(thumbnail)).headers.get('Content-Type')).toBe('image/png');
  }
});

interface Letter {
  code: number;
  bitmap: Uint8Array;
  width: number;
  height: number;
  advance: number;
}

/** Reads a glyph file by the published format, independently of our own writer. */
function readLetters(file: Uint8Array) {
  const letters = new Map<string, Letter>();
  const readLetter = (field: number, letter: Letter, message: PbfReader) => {
    if (field === 1) letter.code = message.readVarint();
    if (field === 2) letter.bitmap = message.readBytes();
    if (field === 3) letter.width = message.readVarint();
    if (field === 4) letter.height = message.readVarint();
    if (field === 7) letter.advance = message.readVarint();
  };
  const readStack = (field: number, _: null, stack: PbfReader) => {
    if (field !== 3) return;
    const empty = { code: 0, bitmap: new Uint8Array(), width: 0, height: 0, advance: 0 };
    const letter = stack.readMessage(readLetter, empty);
    letters.set(String.fromCharCode(letter.code), letter);
  };
  new PbfReader(file).readFields((_, __, message) => void message.readMessage(readStack, null), null);
  return letters;
}

it('serves letters as distances from their outline', async () => {
  const { app } = createTestService();
  const reply = await app.request('/api/mobile/map-fonts/Outfit%20Regular/0-255.pbf');
  const letters = readLetters(await bytesOf(reply));
  const { bitmap, width, height } = letters.get('I')!;
  const columns = width + 6;
  expect(bitmap).toHaveLength(columns * (height + 6));
  const middle = Math.floor(height / 2 + 3) * columns;
  const across = [...bitmap.slice(middle, middle + columns)];
  // The outline has the value 191. Higher values are inside the letter, lower ones outside.
  expect(Math.max(...across)).toBeGreaterThan(191);
  expect(Math.max(across[0]!, across.at(-1)!)).toBeLessThan(191);
  expect(letters.get(' ')!.advance).toBeGreaterThan(0);
  expect(letters.has('ù')).toBe(true);
  expect((await app.request('/api/mobile/map-fonts/Comic%20Sans/0-255.pbf')).status).toBe(404);
  expect((await app.request('/api/mobile/map-fonts/Outfit%20Regular/5-260.pbf')).status).toBe(404);
});

it('opens tiles to a map download until its session ends', async () => {
  const { app, send, token } = await signedIn();
  expect((await send('POST', '/map-style/dark/offline-session')).status).toBe(401);
  const { body } = await send('POST', '/map-style/dark/offline-session', { token });
  expect(body.offlineToken).toMatch(/^[\w-]{32,512}$/);

  const address = `http://localhost:8787/api/mobile/map-style/dark/offline?offlineToken=${body.offlineToken}`;
  const style = (await (await app.request(address)).json()) as {
    sources: { scarrowden: { tiles: string[] } };
  };
  const [tiles = ''] = style.sources.scarrowden.tiles;
  expect(tiles).toBe(
    `http://localhost:8787/api/mobile/scarrowden-tiles/{z}/{x}/{y}?offlineToken=${body.offlineToken}`,
  );
  const tile = tiles.replace('{z}/{x}/{y}', DERWENT_WATER);
  expect((await app.request(tile)).status).toBe(200);
  expect((await app.request(tile.replace(body.offlineToken, 'f'.repeat(64)))).status).toBe(403);

  vi.setSystemTime(new Date(body.expiresAt).getTime() + 1);
  expect((await app.request(tile)).status).toBe(403);
  expect((await app.request(address)).status).toBe(403);
});

it.each(['/api/mobile/map-fells', '/fells.geojson'])('compresses the hills at %s', async (path) => {
  const { app, token } = await signedIn();
  const headers = { Authorization: `Bearer ${token}` };
  const plain = await app.request(path, { headers });
  const compressed = await app.request(path, { headers: { ...headers, 'Accept-Encoding': 'gzip' } });
  expect(gunzipSync(await bytesOf(compressed)).toString()).toBe(await plain.text());
});

it('lists the hills for the map and gives a page for each', async () => {
  const { app, get } = await signedIn();
  const { features } = (await (await get('/api/mobile/map-fells')).json()) as {
    features: { properties: Record<string, unknown> }[];
  };
  const munro = features.find(({ properties }) => properties.slug === 'sgurr-a-mhaim');
  expect(munro).toMatchObject({
    geometry: { type: 'Point' },
    properties: { name: "Sgùrr a' Mhàim", metres: 1099, displayClass: 'munro', isMunro: true },
  });
  expect(await (await app.request('/fells.geojson')).json()).toEqual({ type: 'FeatureCollection', features });

  const page = (await (await app.request('/api/mobile/fells/helvellyn')).json()) as { imageUrl: string };
  expect(page).toMatchObject({
    name: 'Helvellyn',
    metres: 950,
    feet: 3117,
    gridRef: 'NY342151',
    nearbyFells: expect.arrayContaining(['Nethermost Pike', 'Catstye Cam']),
    classifications: expect.arrayContaining(['Wainwright', 'Furth']),
  });
  // The app asks for the size of a photo before it saves it.
  const photo = await app.request(page.imageUrl, { method: 'HEAD' });
  expect(photo.headers.get('Content-Type')).toBe('image/jpeg');
  expect(Number(photo.headers.get('Content-Length'))).toBeGreaterThan(1000);
  expect((await app.request('/api/mobile/fells/mount-everest')).status).toBe(404);
});

it('draws routes as pictures of the size asked for', async () => {
  const { get, app } = await signedIn();
  const route = encodeURIComponent('54.527000,-3.017500;54.533500,-3.009000;54.544000,-2.950000');
  const preview = `/api/static-maps/previews?points=${route}&colour=%23f97316&arrow=open-chevron-v1`;
  for (const path of [
    `${preview}&w=412&h=230`,
    '/api/static-maps/activities/1?w=412&h=230&frame=activity-detail',
    // All paths of this tile lie just outside the picture, which the drawing library can't always handle.
    '/api/static-maps/previews?points=51.8561,-3.0579;51.8626,-3.0282&w=412&h=230',
  ]) {
    const picture = Buffer.from(await bytesOf(await get(path)));
    expect(picture.subarray(1, 4).toString()).toBe('PNG');
    expect([picture.readUInt32BE(16), picture.readUInt32BE(20)]).toEqual([824, 460]);
  }

  expect((await app.request(preview)).status).toBe(401);
  const refused = [
    '/api/static-maps/previews?points=54.5,-3',
    '/api/static-maps/previews?points=54.5,-3;,',
    `/api/static-maps/previews?points=${route}&w=99999`,
    `/api/static-maps/previews?points=${route}&colour=${encodeURIComponent('red"/><image href="/etc/passwd')}`,
  ];
  for (const path of refused) expect((await get(path)).status, path).toBe(400);
});

it('keeps the reports of map downloads that broke off', async () => {
  const { send, token } = await signedIn();
  const report = {
    recoveredAt: new Date().toISOString(),
    logs: ['Starting'],
    breadcrumb: { stage: 'start' },
  };
  expect((await send('POST', '/offline-map-diagnostics', { token, body: report })).status).toBe(201);
  expect((await send('POST', '/offline-map-diagnostics', { body: report })).status).toBe(401);
});
