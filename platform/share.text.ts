import type { SharedText } from './share.types';

/** Joins the message and the link, for apps that take only one text. */
export const textWithLink = ({ message = '', url = '' }: SharedText): string =>
  message.includes(url) ? message : [message, url].filter(Boolean).join('\n');
