import type { App, Core } from '../core/http';

/** Map configuration, hills, tiles and static map pictures. */
export function registerMaps(_app: App, _core: Core & { hillCount?: number }) {}
