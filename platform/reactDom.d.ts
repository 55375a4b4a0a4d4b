/** The only part of react-dom that the app uses. Its own types would bring a second copy of React's. */
declare module 'react-dom' {
  import type { ReactNode, ReactPortal } from 'react';
  export function createPortal(children: ReactNode, container: Element): ReactPortal;
}
