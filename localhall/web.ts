import type { IncomingMessage, ServerResponse } from 'node:http';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { scramble } from '../src/core/tools/scramble.ts';
import { log } from '../src/engine/log.ts';
import { answerApi } from './apiCall.ts';
import { schemaText } from './battleroom/schema.ts';
import { acceptsGzip, sendFile } from './files.ts';
import type { HallServer } from './HallServer.ts';
import { replayFile } from './mahjong/replayFiles.ts';
import { pages } from './pages.ts';
import { answerAccount } from './phone.ts';
import { handlePuzzleLevels, logInToPuzzles } from './puzzles.ts';
import { remoteFile } from './resources.ts';

/** The longest body that a request may have, in bytes. */
const BODY_LIMIT = 4 * 1024 * 1024;
/** Shorter texts aren't compressed, because they fit into one packet anyway. */
const MIN_GZIP_LENGTH = 1400;
/** Paths of files whose names contain a hash of their content, so browsers can keep them forever. */
const HASHED_PATHS = /^\/(?:assets|remote\/\w+)\//;

interface Visit {
  hall: HallServer;
  /**
   * The address under which the client has reached this server. All addresses sent to the client use it, so that they
   * have the same origin.
   */
  origin: string;
  /** The client's IP address. */
  address: string;
  /** The part of the path that the route's pattern has captured. */
  rest: string;
  query: URLSearchParams;
  body: string;
}

/** What a route returns. `sendReply` describes what each kind of reply means. */
type Reply = string | Uint8Array | object | undefined;
type Route = [method: string, path: RegExp, answer: (visit: Visit) => Reply];

const ROUTES: Route[] = [
  ['GET', /^\/resources\/appconfig_\d+\.txt$/, ({ hall, origin }) => scramble(appConfig(hall, origin))],
  ['GET', /^\/resources\/pelm\/platCfg\.txt$/, ({ origin }) => battleServerConfig(origin)],
  ['GET', /^\/resources\/pelm\/lumoproto\.txt$/, () => schemaText],
  ['GET', /^\/version$/, () => ({ ver: '28', beta: '', cfg_0: '1', cfg_1: '1', cfg_2: '1' })],
  ['GET', /^\/project\/(?:test|online)\/apk_\d+\/config\.json$/, ({ hall }) => hall.control],
  ['GET', /^\/remote\/(.+)$/, ({ hall, rest }) => remoteFile(hall.resources, rest)],
  ['GET', /^\/replay\/(.+)$/, ({ hall, rest }) => replayFile(hall, rest)],
  ['GET', /^\/json$/, () => ({ province: '湖北省', city: '武汉市', area: '武昌区' })],
  ['GET', /^\/project\/h5\/zh-CN\/settings\/ser-error-\d+\.html$/, () => pages.maintenance],
  ['GET', /^\/unregister$/, () => pages.unregister],
  ['GET', /^\/live800\/qy$/, () => pages.service],
  // Clients request their own IP address from the root.
  ['POST', /^\/(?:api)?$/, (visit) => answerApi(visit, visit.body)],
  ['POST', /^\/account\/v1\/(.+)$/, ({ hall, rest, body }) => answerAccount(hall, rest, new URLSearchParams(body))],
  ['POST', /^\/puzzles\/Http_1_1$/, ({ hall, body }) => logInToPuzzles(hall, body)],
  ['GET', /^\/puzzles\/auchorStage$/, ({ hall, query }) => handlePuzzleLevels(hall, Object.fromEntries(query))],
  ['POST', /^\/report/, () => ''],
  ['GET', /^\/report/, () => ''],
];

/** The address of the battle rooms' websocket. */
function battleServerConfig(origin: string): object {
  const { hostname, port } = new URL(origin);
  return { ip: `ws://${hostname}`, port2: port || '80', version: '1', pass: '000' };
}

/** The addresses that a client needs, and the key with which it signs HTTP requests. */
function appConfig(hall: HallServer, origin: string): object {
  return {
    HTTPKEY: hall.httpKey,
    HTTPREGISTER: `${origin}/api`,
    HTTPOTHER: `${origin}/api`,
    HTTPIP: origin,
    ACCOUNT_URL: origin,
    HTTPDOT: `${origin}/report`,
    Server_Ip: [`${origin.replace('http', 'ws')}/socket`],
    REMOTE_RES: `${origin}/remote/`,
    CHECK_VER: `${origin}/version`,
    CDN_PROJ: `${origin}/project`,
    REPLAY_URL: `${origin}/replay/`,
    CANJU_URL: `${origin}/puzzles/`,
    UNREGISTER_URL: `${origin}/unregister`,
    KEFU_URL: origin,
    VADIDUVU_RUL: 'ab_role_head://host',
    // In the second test environment, the client doesn't offer the tool that chooses the next tiles.
    ...(hall.isShared && { ENV: 1 }),
  };
}

export async function answerRequest(
  hall: HallServer,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  try {
    await answer(hall, request, response);
  } catch (error) {
    log.error(request.method, request.url, error);
    if (!response.headersSent) response.writeHead(500);
    response.end();
  }
}

/** Answers with the matching route or, if there is none, with a file of the page, a picture or a sound. */
async function answer(hall: HallServer, request: IncomingMessage, response: ServerResponse): Promise<void> {
  const path = decodePath(request.url ?? '/');
  if (path === undefined) return void response.writeHead(400).end();

  const route = ROUTES.find(([method, pattern]) => method === request.method && pattern.test(path));
  const isPreflight = request.method === 'OPTIONS';
  // The page's own files are left out: `npm run dev` serves the sources, which no other website may read.
  if (route || isPreflight) allowOtherOrigins(request, response);
  if (isPreflight) return void response.writeHead(204).end();

  // Files whose path contains a hash of their content never change.
  const isUnchanging = HASHED_PATHS.test(path);
  response.setHeader('Cache-Control', isUnchanging ? 'max-age=31536000, immutable' : 'no-cache');

  if (route) return answerRoute(route, path, hall, request, response);

  // Pictures and sounds come from the project folder. The page comes from a folder, too, or from a request handler.
  const [, folder, filePath] = path.match(/^\/(art|sound)(\/.*)$/) ?? [];
  const source = folder ? join(hall.root, folder) : hall.page;
  if (typeof source === 'function') {
    // Browsers would keep a missing source file as missing even after the next build.
    response.setHeader('Cache-Control', 'no-cache');
    return void source(request, response);
  }

  if (!(await sendFile(source, filePath ?? path, request, response))) notFound(response);
}

/** Lets pages of any origin use the hall, because a release may be hosted elsewhere. */
function allowOtherOrigins(request: IncomingMessage, response: ServerResponse): void {
  response.setHeader('Access-Control-Allow-Origin', '*');
  // Browsers ask before they send these headers to another origin.
  const headers = request.headers['access-control-request-headers'];
  if (headers) response.setHeader('Access-Control-Allow-Headers', headers);
}

function notFound(response: ServerResponse): void {
  response.writeHead(404, { 'Cache-Control': 'no-cache' }).end();
}

/** Runs a route and sends its reply. */
async function answerRoute(
  [method, pattern, respond]: Route,
  path: string,
  hall: HallServer,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  const body = method === 'POST' ? await readBody(request) : '';
  const isTooLong = body === undefined;
  if (isTooLong) {
    response.writeHead(413, { Connection: 'close' }).end();
    return;
  }

  const origin = `http://${request.headers.host}`;
  const address = request.socket.remoteAddress ?? '';
  const query = new URLSearchParams(request.url!.split('?')[1]);
  const reply = respond({ hall, origin, address, rest: path.match(pattern)?.[1] ?? '', query, body });
  sendReply(reply, request, response);
}

/**
 * Sends what a route has returned: text and bytes as they are, objects as JSON, an empty text as "no content", and
 * undefined as "not found".
 */
function sendReply(reply: Reply, request: IncomingMessage, response: ServerResponse): void {
  if (reply === undefined) notFound(response);
  else if (reply === '') response.writeHead(204).end();
  else if (reply instanceof Uint8Array) response.writeHead(200).end(reply);
  else sendText(reply, request, response);
}

/** Sends a text, or an object as JSON. Longer texts are compressed if the client accepts it. */
function sendText(reply: string | object, request: IncomingMessage, response: ServerResponse): void {
  response.setHeader('Content-Type', `${contentTypeOf(reply)}; charset=utf-8`);
  const text = typeof reply === 'string' ? reply : JSON.stringify(reply);
  const isCompressed = text.length >= MIN_GZIP_LENGTH && acceptsGzip(request);
  if (isCompressed)
    response.writeHead(200, { 'Content-Encoding': 'gzip', Vary: 'Accept-Encoding' }).end(gzipSync(text));
  else response.writeHead(200).end(text);
}

function contentTypeOf(reply: string | object): string {
  if (typeof reply !== 'string') return 'application/json';
  return reply.startsWith('<!doctype') ? 'text/html' : 'text/plain';
}

/** Returns the path without the query; undefined if it has an invalid escape sequence. */
function decodePath(url: string): string | undefined {
  try {
    return decodeURIComponent(url.split('?')[0]!);
  } catch {
    return undefined;
  }
}

/** Reads the body of a request. Returns undefined if it is too long. */
async function readBody(request: IncomingMessage): Promise<string | undefined> {
  if (Number(request.headers['content-length']) > BODY_LIMIT) return undefined;

  const chunks: Buffer[] = [];
  let length = 0;
  for await (const chunk of request) {
    length += chunk.length;
    if (length > BODY_LIMIT) return undefined;
    chunks.push(chunk);
  }

  return Buffer.concat(chunks).toString('utf8');
}
