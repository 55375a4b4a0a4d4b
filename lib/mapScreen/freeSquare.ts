/** Pixels from the top left corner of the map. */
export interface Box {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/** The square's share of the map's shorter side, if there is enough room. */
const SHARE = 0.72;
const GAP_PX = 8;
/** In a window that is too small even for this size, the controls may cover the square. */
const MIN_SIDE_PX = 40;

/** The parts of a room to the left of a control, to its right, above it and below it. */
function roomsAround(room: Box, { left, top, right, bottom }: Box): Box[] {
  const isApart = right <= room.left || left >= room.right || bottom <= room.top || top >= room.bottom;
  if (isApart) return [room];
  return [
    { ...room, right: left },
    { ...room, left: right },
    { ...room, bottom: top },
    { ...room, top: bottom },
  ];
}

/**
 * Returns the largest square that no control covers, as near to the middle of the map as possible. `screen` is the map
 * without the part behind the status bar.
 */
export function findFreeSquare(screen: Box, controls: Iterable<Box>): Box {
  const [middleX, middleY] = [screen.right / 2, screen.bottom / 2];
  const wanted = SHARE * Math.min(screen.right, screen.bottom);
  let rooms = [screen];
  for (const control of controls) rooms = rooms.flatMap((room) => roomsAround(room, control));
  const [best] = rooms
    .map(({ left, top, right, bottom }) => {
      const side = Math.min(wanted, right - left - 2 * GAP_PX, bottom - top - 2 * GAP_PX);
      const margin = GAP_PX + side / 2;
      const x = Math.min(right - margin, Math.max(left + margin, middleX));
      const y = Math.min(bottom - margin, Math.max(top + margin, middleY));
      return { x, y, side, distance: Math.hypot(x - middleX, y - middleY) };
    })
    .filter(({ side }) => side >= MIN_SIDE_PX)
    .sort((a, b) => b.side - a.side || a.distance - b.distance);
  const { x, y, side } = best ?? { x: middleX, y: middleY, side: wanted };
  return { left: x - side / 2, top: y - side / 2, right: x + side / 2, bottom: y + side / 2 };
}
