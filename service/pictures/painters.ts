import { once } from 'node:events';
import { availableParallelism } from 'node:os';
import { Worker } from 'node:worker_threads';

export interface PaintJob {
  name: string;
  width: number;
  height: number;
}

/** How many threads draw pictures. The service and the browser also need processor time. */
export const PAINTERS = Math.max(1, Math.min(4, availableParallelism() - 2));

const idleWorkers: Worker[] = [];
const waiting: ((painter: Worker) => void)[] = [];
let workerCount = 0;

function startWorker(): Worker {
  const painter = new Worker(new URL('./thread.mjs', import.meta.url));
  // An idle thread must not keep the service running.
  painter.unref();
  return painter;
}

function nextIdleWorker(): Worker | Promise<Worker> {
  const painter = idleWorkers.pop();
  if (painter) return painter;
  if (workerCount === PAINTERS) return new Promise((resolve) => waiting.push(resolve));
  workerCount += 1;
  return startWorker();
}

/** Draws the picture in its own thread, so that the service can answer meanwhile. Returns a JPEG. */
export async function paintInWorker(order: PaintJob): Promise<Uint8Array<ArrayBuffer>> {
  let painter = await nextIdleWorker();
  try {
    painter.postMessage(order);
    const [content] = await once(painter, 'message');
    return content;
  } catch (error) {
    // An error ends the thread, so a new one takes its place.
    painter = startWorker();
    throw error;
  } finally {
    const next = waiting.shift();
    if (next) next(painter);
    else idleWorkers.push(painter);
  }
}
