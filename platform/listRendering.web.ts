import { InteractionManager } from 'react-native';

const DRAWING_MS = 8;

/**
 * React Native Web's lists render more rows only when the browser is idle, which never happens while the user
 * keeps scrolling. With a deadline, they render in between, for up to so many milliseconds at a time. Call
 * this first: tasks that are already queued still wait for an idle browser, and hold up all later ones.
 */
export const renderListsWhileScrolling = () => InteractionManager.setDeadline(DRAWING_MS);
