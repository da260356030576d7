import { createServer, type RequestListener, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import { type WebSocket, WebSocketServer } from 'ws';
import type { HallMessage } from '../src/core/wire/defineMessages.ts';
import { Hall, type RequestName } from '../src/core/wire/hallMessages.ts';
import { clock, type Stop } from '../src/engine/clock.ts';
import type { ApiCalls } from './apiCall.ts';
import { Connection, type SocketLike } from './Connection.ts';
import { today } from './days.ts';
import type { Handler } from './handler.ts';
import { mergeModules } from './mergeModules.ts';
import { storeUntilDelivered } from './missedPushes.ts';
import { HALL, type Place, type Player, Players, seconds } from './Players.ts';
import type { PlayerEvent, PlayerEvents } from './playerEvents.ts';
import { type Resources, resourceFiles } from './resources.ts';
import { answerRequest } from './web.ts';

/** The largest frame that a client may send, in bytes. */
const FRAME_LIMIT = 1024 * 1024;
/** How often players are saved, and the date is checked, in milliseconds. */
const TICK_INTERVAL = 5000;
/** Why a session has ended: the player has signed in elsewhere, or is banned. */
const SessionEnd = { OTHER_LOGIN: 1, BAN: 2 } as const;
/** How often each connection is checked, in milliseconds. It is dropped if it hasn't responded since the last check. */
const PING_INTERVAL = 10_000;

export interface HallOptions {
  /** The project directory, whose `art/` and `sound/` folders are served. */
  root?: string;
  /** Folder of the built page, or a request handler that serves the page instead. */
  page?: string | RequestListener;
  /** File that keeps the players across restarts. */
  playersFile?: string;
  /** The key that signs HTTP requests; clients get it with their configuration. */
  httpKey?: string;
  /** Whether other devices can reach the server. Players then can't use the tool that chooses their next tiles. */
  isShared?: boolean;
}

/**
 * Every module in `handlers/` and `api/` is registered automatically. The patterns name the folder of the tests, because
 * `**` wouldn't find them if the name of the project's folder contains brackets, as in "game-hall (1)".
 */
const handlerModules = import.meta.glob<Record<string, unknown>>(['./handlers/*.ts', '!./handlers/*.test.ts'], {
  eager: true,
});
const apiModules = import.meta.glob<Record<string, unknown>>(['./api/*.ts', '!./api/*.test.ts'], { eager: true });
/** Additional websocket endpoints besides the hall's own, by the last part of their path. */
export type Endpoints = Record<string, ((hall: HallServer, socket: SocketLike, host: string) => void) | undefined>;
const endpoints: Endpoints = mergeModules(import.meta.glob('./*/endpoints.ts', { eager: true }), 'endpoints');
const listeners = Object.values(handlerModules).flatMap(({ events }) => (events as PlayerEvents) ?? []);

/**
 * The server that the client talks to in development and tests: page, files, HTTP API and websocket at one address.
 * Tests start it in their own process and control it through its fields and methods.
 */
export class HallServer {
  readonly root: string;
  readonly page: string | RequestListener;
  readonly httpKey: string;
  readonly isShared: boolean;
  readonly players: Players;
  /** Handlers of websocket requests, by the request's name. Tests may add their own. */
  readonly handlers: { [Name in RequestName]?: Handler<any> } = mergeModules(handlerModules, 'handlers');
  /** Handlers of HTTP API calls, by the name of the call. */
  readonly calls: ApiCalls = mergeModules(apiModules, 'calls');
  /** Remote files by bundle and path. Changes made by a test take effect with the next request. */
  readonly resources: Resources = resourceFiles();
  /** What the client checks before it may log in: maintenance and updates. */
  readonly control: Record<string, unknown> = { update: 0, h5_ser_err: 0, hall: 0, greatwall: 0 };
  /** The codes sent by SMS, by phone number. */
  readonly smsCodes = new Map<string, string>();

  private readonly connections = new Map<number, Connection>();
  private readonly server: Server = createServer((request, response) => void answerRequest(this, request, response));
  private sockets?: WebSocketServer;
  private lastClientId = 0;
  private stopTicks: Stop = () => {};

  constructor(options: HallOptions = {}) {
    this.root = resolve(options.root ?? '.');
    const { page = 'dist' } = options;
    this.page = typeof page === 'string' ? resolve(page) : page;
    this.httpKey = options.httpKey ?? '0123456789abcdefghijklmnopqrstuv';
    this.isShared = options.isShared ?? false;
    this.players = new Players(options.playersFile);
  }

  /** Starts the server, on a free port if the requested one is in use. */
  async start(port = 0): Promise<void> {
    const host = this.isShared ? '0.0.0.0' : '127.0.0.1';
    await this.listen(port, host).catch((error) => {
      // Windows denies access to ports that it reserves for virtual machines.
      if (error.code !== 'EADDRINUSE' && error.code !== 'EACCES') throw error;
      return this.listen(0, host);
    });

    this.sockets = new WebSocketServer({ server: this.server, maxPayload: FRAME_LIMIT });
    this.sockets.on('connection', (socket, { url, headers }) => {
      dropWhenUnresponsive(socket);
      this.accept(socket, url, headers.host);
    });

    this.startTicks();
  }

  /** Begins to save the players regularly, and to announce each new day. */
  private startTicks(): void {
    let day = today();
    this.stopTicks = clock.every(TICK_INTERVAL, () => {
      this.players.save();
      if (day === today()) return;
      day = today();
      this.announceNewDay();
    });
  }

  private announceNewDay(): void {
    for (const { player } of this.connections.values()) if (player) this.emitPlayerEvent('newDay', player);
  }

  /** Accepts a client's connection. In tests this may be a connection within the same process. */
  accept(socket: SocketLike, url = '/socket', host = 'localhost'): void {
    const endpoint = endpoints[url.slice(url.lastIndexOf('/'))];
    if (endpoint) {
      endpoint(this, socket, host);
      return;
    }

    const connection = new Connection(++this.lastClientId, socket, this);
    socket.on('close', () => this.removeConnection(connection));
  }

  async stop(): Promise<void> {
    this.stopTicks();
    this.players.save();
    for (const socket of this.sockets?.clients ?? []) socket.terminate();
    this.sockets?.close();
    await new Promise((done) => {
      this.server.close(done);
      this.server.closeAllConnections();
    });
  }

  /** The server's address, without a trailing slash. */
  get address(): string {
    return `http://127.0.0.1:${(this.server.address() as AddressInfo).port}`;
  }

  /** Signs the player in on this connection, and out on their previous one. */
  enter(userId: number, connection: Connection): void {
    this.removeConnection(connection);
    const previous = this.connections.get(userId);
    this.connections.set(userId, connection);
    connection.player = this.players.find(userId);
    if (previous) this.endSession(previous, SessionEnd.OTHER_LOGIN);
    if (connection.player) this.emitPlayerEvent('entered', connection.player);
  }

  isOnline(userId: number): boolean {
    return this.connections.has(userId);
  }

  /** The player's current connection, which changes with each login; undefined while they are offline. */
  connectionOf(userId: number): Connection | undefined {
    return this.connections.get(userId);
  }

  /**
   * Sends a push message. Messages about rewards and payments are stored until the client has received them, and are
   * sent again after the next login if necessary.
   */
  push<Message extends HallMessage>(userId: number, message: Message, content: Message['content']): void {
    const connection = this.connections.get(userId);
    const onDelivered = storeUntilDelivered(this.players.find(userId), message, content);
    connection?.send(message.id, content);
    if (onDelivered) connection?.afterDelivery(onDelivered);
  }

  /** Sends a player a table message, by default from their own desk. */
  pushToTable(userId: number, id: number, body: Uint8Array, desk?: number): void {
    const connection = this.connections.get(userId);
    connection?.send(id, body, 0, desk ?? connection.player?.place.desk_id);
  }

  /** Notifies all handler modules that listen for this event. */
  emitPlayerEvent<Name extends keyof PlayerEvent>(event: Name, player: Player, ...details: PlayerEvent[Name]): void {
    for (const listener of listeners) listener[event]?.(this, player, ...details);
  }

  /** Ends the player's session; `reason` is a `SessionEnd`. The client closes the connection itself. */
  kick(userId: number, reason: number = SessionEnd.OTHER_LOGIN): void {
    const connection = this.connections.get(userId);
    if (!connection) return;
    this.removeConnection(connection);
    this.endSession(connection, reason);
  }

  /** Bans the player until `ban_time` (in seconds), by default for one hour. */
  ban(userId: number, ban_info = '账号存在违规行为', ban_time = seconds() + 3600): void {
    const player = this.players.find(userId);
    if (player) player.ban = { ban_info, ban_time };
    this.players.closeSession(userId);
    this.kick(userId, SessionEnd.BAN);
  }

  /** Drops the player's connection without a closing handshake. */
  dropConnection(userId: number): void {
    this.connections.get(userId)?.drop();
  }

  /**
   * Stops all traffic on the player's connection without closing it, until the player reconnects or this is called with
   * `isMuted` false.
   */
  muteConnection(userId: number, isMuted = true): void {
    const connection = this.connections.get(userId);
    if (connection) connection.muted = isMuted;
  }

  /** Sets where the player is taken at their next login, for example to a desk. Fields that aren't given become 0. */
  setPlace(userId: number, place: Partial<Place>): void {
    const player = this.players.find(userId);
    if (player) player.place = { ...HALL, ...place };
  }

  /** Makes the player's next login count as the account's first. */
  firstLogin(userId: number): void {
    const player = this.players.find(userId);
    if (player) player.is_first_login = true;
  }

  /** Signs the player out on this connection at once, whether the client closes it or not. */
  private endSession(connection: Connection, reason: number): void {
    connection.send(Hall.sessionEnded.id, { client_id: connection.clientId, reason });
    connection.player = undefined;
  }

  private removeConnection(connection: Connection): void {
    const { player } = connection;
    if (!player || this.connections.get(player.user_id) !== connection) return;
    this.connections.delete(player.user_id);
    this.emitPlayerEvent('left', player);
  }

  private listen(port: number, host: string): Promise<void> {
    return new Promise((done, fail) => {
      this.server.once('error', fail);
      this.server.listen(port, host, () => {
        this.server.off('error', fail);
        done();
      });
    });
  }
}

/**
 * Drops a connection that no longer responds. A phone that loses its network doesn't close its connection, which would
 * otherwise still look open.
 */
function dropWhenUnresponsive(socket: WebSocket): void {
  let isAlive = true;
  socket.on('pong', () => {
    isAlive = true;
  });

  const stopPings = clock.every(PING_INTERVAL, () => {
    if (!isAlive) {
      socket.terminate();
      return;
    }
    isAlive = false;
    socket.ping();
  });
  socket.on('close', stopPings);
}
