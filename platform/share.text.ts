import type { SharedText } from './share.types';

/** One text for the places that take no link beside it. */
export const textWithLink = ({ message = '', url = '' }: SharedText): string =>
  message.includes(url) ? message : [message, url].filter(Boolean).join('\n');
