import { webApi } from '@/lib/api/address';
import { ApiError, type ApiReply, apiRequest } from '@/lib/api/client';
import { hadNoReply } from '@/lib/api/errors';
import { asObject, readNonNegative, readPositiveId } from '@/lib/api/read';
import { isTrue, type Read, rawText, recordReader, trimmedText } from '@/lib/api/record';
import { requestAsVisitor } from '@/lib/session/asUser';
import { readCachedRoute } from './routeLibrary';
import { parseRouteLine } from './routePayload';

const MAX_TOKEN_LENGTH = 4096;

function readLine(value: unknown) {
  const line = parseRouteLine(value);
  return line.length >= 2 ? line : null;
}

const readLinked = recordReader(
  {
    id: readPositiveId,
    name: trimmedText(500, 'Untitled route'),
    activityType: rawText(100, 'hiking'),
    /** Distance and ascent in metres, duration in seconds. 0 when unknown. */
    distance: readNonNegative,
    ascent: readNonNegative,
    duration: readNonNegative,
    /** Walked, not just planned. */
    completed: isTrue,
    /** Planned by distance alone. */
    shortestRoute: isTrue,
    mapPoints: readLine,
    /** The route is in the user's own library. */
    isOwn: (_, { isOwner }) => isOwner === true,
  },
  'id',
);

/** A route that was opened through a link. */
export interface RouteLinkSummary extends Read<typeof readLinked> {
  /** The link's token gave access to the route. The map loads the route with the same token. */
  isTransfer: boolean;
}

function readRoute(value: unknown, isTransfer = false): RouteLinkSummary | null {
  const route = readLinked(value);
  return route && { ...route, isTransfer };
}

const isRouteId = (id: string) => /^[1-9]\d*$/.test(id);

export function readLinkToken(value: string): string | null {
  const token = value.trim();
  return token.length > 0 && token.length <= MAX_TOKEN_LENGTH ? token : null;
}

/** Null if the service refuses, because there is no route for this user. Rejects if the failure may be temporary. */
async function ask(request: Promise<ApiReply>): Promise<unknown> {
  const reply = await request;
  if (reply.ok) return reply.json();
  if (reply.status >= 500) throw new ApiError('Scarrowden is having trouble right now.', reply.status);
  return null;
}

const QUIETLY = { throwOnHttpError: false, redirectOnUnauthorized: false };

/**
 * Finds the route behind a link: with the link's token, then as the signed-in user, then as a public route. Null if
 * it's gone; rejects if that isn't certain.
 */
export async function findLinkedRoute(
  id: string,
  token: string | null,
  signal: AbortSignal,
): Promise<RouteLinkSummary | null> {
  if (!isRouteId(id)) return null;
  if (token) {
    const path = webApi(`/routes/${id}/transfer?token=${encodeURIComponent(token)}`);
    const reply = await ask(apiRequest(path, { ...QUIETLY, signal }));
    if (reply) return readRoute(asObject(reply).route, true);
  }
  const own = await ask(requestAsVisitor(`/activity/${id}`, { throwOnHttpError: false, signal })).catch(
    async (error) => {
      const kept = hadNoReply(error) ? await readCachedRoute(Number(id)) : null;
      if (kept) return { ...kept, isOwner: true };
      throw error;
    },
  );
  if (own) return readRoute(asObject(own).activity ?? own);
  const open = await ask(apiRequest(webApi(`/routes/${id}/open-info`), { ...QUIETLY, signal }));
  const shared = open ? readRoute(asObject(open).route) : null;
  return shared && { ...shared, isOwn: false };
}
