import { type FileRecording, isOnEarth, newRecording } from './recording';

/** FIT timestamps count seconds from 31 December 1989. */
const FIT_EPOCH_MS = Date.UTC(1989, 11, 31);
const SEMICIRCLES = 180 / 2 ** 31;

// Numbers of messages and fields, as the FIT profile defines them.
const SPORT = 12;
const SESSION = 18;
const RECORD = 20;
const TIMESTAMP = 253;
const SPORTS = new Map([
  [1, 'running'],
  [11, 'walking'],
  [17, 'hiking'],
]);
const TRAIL_RUNNING = 3;

interface Field {
  number: number;
  size: number;
  type: number;
}

interface Definition {
  message: number;
  isLittleEndian: boolean;
  fields: Field[];
  /** Total size of the developer fields, which are skipped. */
  ownBytes: number;
}

/** For each FIT base type: how to read a number, and the value that means "none". */
const NUMBERS: Record<number, [read: (data: DataView, at: number, little: boolean) => number, none: number]> =
  {
    0: [(data, at) => data.getUint8(at), 0xff],
    2: [(data, at) => data.getUint8(at), 0xff],
    3: [(data, at, little) => data.getInt16(at, little), 0x7fff],
    4: [(data, at, little) => data.getUint16(at, little), 0xffff],
    5: [(data, at, little) => data.getInt32(at, little), 0x7fffffff],
    6: [(data, at, little) => data.getUint32(at, little), 0xffffffff],
  };

/** Reads a FIT file, the format of watches and bike computers. Throws when the file is damaged. */
export function readFit(content: Buffer): FileRecording {
  const headerBytes = content.readUInt8(0);
  // Devices write the length last, so it is still 0 when a recording was interrupted.
  const end = Math.min(content.length, headerBytes + (content.readUInt32LE(4) || Infinity));
  const data = new DataView(content.buffer, content.byteOffset, end);
  const recording = newRecording();
  const definitions = new Map<number, Definition>();
  let at = headerBytes;
  let lastTime = 0;

  function define(kind: number, hasOwnFields: boolean) {
    const isLittleEndian = data.getUint8(at + 1) === 0;
    const message = data.getUint16(at + 2, isLittleEndian);
    const count = data.getUint8(at + 4);
    at += 5;
    const fields: Field[] = [];
    for (let field = 0; field < count; field++, at += 3) {
      const size = data.getUint8(at + 1);
      // Leaves out fields without any bytes. They hold nothing, but would take time in every message.
      if (size > 0) fields.push({ number: data.getUint8(at), size, type: data.getUint8(at + 2) });
    }
    let ownBytes = 0;
    if (hasOwnFields) {
      const ownCount = data.getUint8(at);
      at += 1;
      for (let own = 0; own < ownCount; own++, at += 3) ownBytes += data.getUint8(at + 1);
    }
    definitions.set(kind, { message, isLittleEndian, fields, ownBytes });
  }

  function readValues({ fields, isLittleEndian, ownBytes }: Definition) {
    const values = new Map<number, number>();
    for (const { number, size, type } of fields) {
      const [read, none] = NUMBERS[type & 0x1f] ?? [];
      const value = read?.(data, at, isLittleEndian);
      if (value !== undefined && value !== none) values.set(number, value);
      at += size;
    }
    at += ownBytes;
    return values;
  }

  function take(message: number, values: Map<number, number>) {
    if (message === SPORT || message === SESSION) {
      const [sport, kind] = message === SPORT ? [0, 1] : [5, 6];
      const name = SPORTS.get(values.get(sport) ?? -1);
      recording.sport ??=
        (name === 'running' && values.get(kind) === TRAIL_RUNNING ? 'trail running' : name) ?? null;
    }
    if (message !== RECORD) return;
    const [lat = Number.NaN, lng = Number.NaN] = [values.get(0), values.get(1)].map((value) =>
      value === undefined ? undefined : value * SEMICIRCLES,
    );
    if (!isOnEarth(lat, lng)) return;
    const height = values.get(78) ?? values.get(2);
    const hr = values.get(3);
    recording.points.push({
      lat,
      lng,
      ele: height === undefined ? null : height / 5 - 500,
      time: FIT_EPOCH_MS + lastTime * 1000,
      ...(hr && { hr }),
    });
  }

  function readMessage() {
    const head = data.getUint8(at++);
    // A compressed header contains the last bits of the timestamp.
    const isShort = (head & 0x80) !== 0;
    const kind = isShort ? (head >> 5) & 0x03 : head & 0x0f;
    if (!isShort && head & 0x40) {
      define(kind, (head & 0x20) !== 0);
      return;
    }
    const definition = definitions.get(kind);
    if (!definition) throw new Error('A message without a definition.');
    const values = readValues(definition);
    if (isShort) lastTime += ((head & 0x1f) - (lastTime & 0x1f)) & 0x1f;
    lastTime = values.get(TIMESTAMP) ?? lastTime;
    take(definition.message, values);
  }

  try {
    while (at < end) readMessage();
  } catch (error) {
    // When a watch's battery dies, the last message is incomplete. The points before it still count.
    const isCutOff = error instanceof RangeError;
    if (!isCutOff || recording.points.length < 2) throw error;
  }
  return recording;
}
