export interface Account {
  name: string;
  email: string;
  password: string;
  id: string;
  token: string;
}

let count = 0;

/** Creates an account directly on the service, for tests that start after the sign-in. */
export async function register(origin: string, details: Partial<Account> = {}): Promise<Account> {
  count += 1;
  const account = {
    name: 'Isla Fern',
    email: `walker-${count}@scarrowden.example`,
    password: 'over the hills',
    ...details,
  };
  const reply = await fetch(`${origin}/api/mobile/register`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(account),
  });
  if (!reply.ok) throw new Error(`The service refused the account: ${await reply.text()}`);
  const { token, user } = (await reply.json()) as { token: string; user: { id: number } };
  return { ...account, id: String(user.id), token };
}

/** What the app stores once the user has signed in and closed the tour. */
export const sessionKeys = ({ id, name, email, token }: Omit<Account, 'password'>) => ({
  user_id: id,
  user_name: name,
  user_email: email,
  user_role: 'user',
  api_token: token,
  [`scarrowden.account.${id}.tour_seen`]: '1',
});

/** The same data in the form of a browser's storage for this origin. */
export function phoneStorage(origin: string, account: Account) {
  const keys = Object.entries(sessionKeys(account));
  const localStorage = keys.map(([key, value]) => ({ name: `scarrowden:${key}`, value }));
  return { cookies: [], origins: [{ origin, localStorage }] };
}
