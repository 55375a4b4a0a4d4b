const SAMPLES_PER_SECOND = 8000;
const HEADER_BYTES = 44;

/** A WAV file that sounds roughly like a curlew: rising calls that fade out. */
export function curlewCall(seconds: number) {
  const count = seconds * SAMPLES_PER_SECOND;
  const file = Buffer.alloc(HEADER_BYTES + count, 128);
  file.write('RIFF', 0);
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(SAMPLES_PER_SECOND, 24);
  file.writeUInt32LE(SAMPLES_PER_SECOND, 28);
  file.writeUInt16LE(1, 32);
  file.writeUInt16LE(8, 34);
  file.write('data', 36);
  file.writeUInt32LE(count, 40);
  let phase = 0;
  for (let sample = 0; sample < count; sample++) {
    const call = (sample / SAMPLES_PER_SECOND) % 1;
    phase += (2 * Math.PI * (900 + 900 * call)) / SAMPLES_PER_SECOND;
    const loudness = call < 0.7 ? Math.sin((Math.PI * call) / 0.7) : 0;
    file[HEADER_BYTES + sample] = 128 + Math.round(60 * loudness * Math.sin(phase));
  }
  return file;
}
