import { parentPort } from 'node:worker_threads';
import { encode } from 'jpeg-js';
import { paint } from './painter';
import type { PaintJob } from './painters';
import { sceneOf } from './scenes';

const QUALITY = 82;

parentPort!.on('message', ({ name, width, height }: PaintJob) => {
  const data = paint(sceneOf(name), width, height);
  parentPort!.postMessage(encode({ data, width, height }, QUALITY).data);
});
