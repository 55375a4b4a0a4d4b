import { html, raw } from 'hono/html';

const STYLE = `
  :root { color-scheme: dark; font: 17px/1.55 Outfit, system-ui, sans-serif; }
  body { margin: 0; background: #111111; color: #e2e8f0; }
  main { box-sizing: border-box; max-width: 34rem; margin: 0 auto; padding: 3rem 1.5rem; }
  h1 { font-size: 1.6rem; line-height: 1.25; color: #ffffff; }
  h2 { font-size: 1.1rem; margin: 2rem 0 0.25rem; color: #ffffff; }
  a { color: #a7c39c; }
  button, input { box-sizing: border-box; width: 100%; min-height: 3rem; margin-top: 0.75rem; padding: 0 1rem;
    border: 1px solid #3a3a3a; border-radius: 0.75rem; font: inherit; color: #ffffff; background: #1c1c1c; }
  button { font-weight: 600; }
  button.main { border-color: #5d7a52; background: #5d7a52; }
`;

/** The frame of the service's own web pages. */
export const page = (title: string, content: ReturnType<typeof html>) => html`<!doctype html>
  <html lang="en-GB">
    <head>
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>${title} · Scarrowden</title>
      <style>${raw(STYLE)}</style>
    </head>
    <body><main><h1>${title}</h1>${content}</main></body>
  </html>`;
