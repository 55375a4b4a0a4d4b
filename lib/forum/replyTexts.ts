import { createStore } from 'zustand/vanilla';
import { whenAccountChanges } from '@/lib/session/accountForgotten';

/** Half-written replies, by what they answer. They wait while somebody looks at the map. */
export const replyTexts = createStore<{ [place: string]: string | undefined }>(() => ({}));

whenAccountChanges(() => replyTexts.setState({}, true));
