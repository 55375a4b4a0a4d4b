import { InteractionManager } from 'react-native';

const DRAWING_MS = 8;

/**
 * Lists draw their further rows after interactions. In the browser that means once it has nothing to do, which never
 * comes for somebody who goes on scrolling. With a deadline they are drawn in between, so many milliseconds at a time.
 * Whatever was asked for before still waits for an idle browser, and all the rest behind it: so it is set first of all.
 */
export const drawListsWhileScrolling = () => InteractionManager.setDeadline(DRAWING_MS);
