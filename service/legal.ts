import { html } from 'hono/html';
import type { App } from './core/http';
import { page } from './core/page';

const TERMS = html`
  <p>This is the practice service of Scarrowden. It runs on one computer, and is there to build and try out the app. It is
    not a public service, and nobody runs it for you.</p>
  <h2>What you may do</h2>
  <p>Anything you like with accounts, walks and photos of your own making. The walkers you meet here are made up.</p>
  <h2>What you can't rely on</h2>
  <p>Nothing here is backed up. Maps, hills and weather are for practice and must not be used to find your way on a
    hill.</p>`;

const PRIVACY = html`
  <p>This is the practice service of Scarrowden. What you enter stays on the computer that runs it.</p>
  <h2>What is kept</h2>
  <p>Your name, your email address, and your walks with their routes and photos. All of it is in one database file, in
    the folder “.data” beside the app. Nobody can read your password there: only a hash of it is kept.</p>
  <h2>Who gets it</h2>
  <p>Nobody. No email is sent: the text of each one appears in the terminal where the service was started. The Google sign-in is a practice page
    and tells Google nothing.</p>
  <h2>How to delete it</h2>
  <p>Stop the service and delete the folder “.data”.</p>`;

export function registerLegal(app: App) {
  app.get('/terms', (context) => context.html(page('Terms of Service', TERMS)));
  app.get('/privacy', (context) => context.html(page('Privacy Policy', PRIVACY)));
}
