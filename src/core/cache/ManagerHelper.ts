import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { combineStops } from '../events/combineStops.ts';
import { EventHelper } from '../events/EventHelper.ts';
import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';
import { ageInSeconds } from './ageInSeconds.ts';

type ReplyCallback<Reply> = (reply?: Reply | null) => void;
/** Sends a request and calls `done` once, with the reply. */
type Fetch<Reply> = (done: ReplyCallback<Reply>) => void;

/** A pending request, and the callbacks that wait for its reply. */
interface PendingRequest {
  /** When the request was sent. */
  at: number;
  waiting: ReplyCallback<any>[];
}

/**
 * Base class of the managers. It caches the server's replies by request type and id, so that screens can request data
 * as often as they like. Requests made while the same one is pending share its reply, unless they require new data.
 */
export class ManagerHelper {
  /** The last request of each kind, until its reply arrives. */
  private pendingRequests = new Map<string, PendingRequest>();
  /** The cached replies, and the times at which they arrived. */
  protected dataMap = new Map<string, any>();
  protected timeMap = new Map<string, number>();
  /** Functions that resolve the promises of `fetchCached` that are still waiting. */
  private readonly pendingPromises = new Set<ReplyCallback<any>>();

  /**
   * Starts listening to events, also with the methods that a subclass has marked as listeners. Returns a function that
   * stops listening.
   */
  wake(): Stop {
    return combineStops(
      // A subclass with decorated methods of its own doesn't inherit those of this class, so these listeners are added
      // here.
      eventMananger.AddListener(EventName.on_net_disconnect, this.on_net_disconnect, this),
      eventMananger.AddListener(EventName.on_account_change, this.on_account_change, this),
      EventHelper.listen(this),
    );
  }

  /** Marks cached replies as outdated. Callers who accept any age still get them. */
  on_net_disconnect(): void {
    this.timeMap.clear();
    this.pendingRequests = new Map();
    this.cancelPromises();
  }

  on_account_change(): void {
    this.clearMapData();
  }

  getMapData(key: string): any {
    return this.dataMap.get(key);
  }

  setMapData(key: string, value: unknown): void {
    this.dataMap.set(key, value);
    this.timeMap.set(key, clock.now());
  }

  deleteMapData(key: string): void {
    this.dataMap.delete(key);
    this.timeMap.delete(key);
    this.pendingRequests.delete(key);
  }

  clearMapData(): void {
    this.pendingRequests = new Map();
    this.dataMap = new Map();
    this.timeMap = new Map();
    this.cancelPromises();
  }

  /**
   * Passes the reply to the callback, at once if a cached one is not older than `maxAgeSeconds` (negative: any age).
   * With 0 it is always fetched again, but requests made at the same moment share one reply. A disconnect drops the
   * callback; callers who need an answer use `fetchCached`.
   */
  getData<Reply = any>(
    type: string,
    id: string | number,
    fetch: Fetch<Reply>,
    callback?: ReplyCallback<Reply> | null,
    maxAgeSeconds = -1,
  ): void {
    const key = `${type}_${id}`;
    const answer = withErrorLog(callback ?? (() => {}));

    const pendingRequest = this.pendingRequests.get(key);
    if (pendingRequest?.at === clock.now()) {
      // This request was sent at the same moment, so its reply is new enough in any case.
      pendingRequest.waiting.push(answer);
      return;
    }

    const cachedReply = this.findCachedReply(type, key, maxAgeSeconds);
    if (cachedReply) {
      answer(cachedReply);
      return;
    }

    const needsNewRequest = maxAgeSeconds === 0;
    if (pendingRequest && !needsNewRequest) pendingRequest.waiting.push(answer);
    else this.sendAndCache(type, key, fetch, answer);
  }

  /** Returns null if there is no cached reply, or if it is too old. */
  private findCachedReply(type: string, key: string, maxAgeSeconds: number): any {
    const cachedData = this.getMapData(key);
    const isServerReply = !!cachedData?.[markOfReply(type)];
    if (!isServerReply) return null;

    const arrivedAt = this.timeMap.get(key) ?? 0;
    const isRecentEnough = maxAgeSeconds < 0 || ageInSeconds(arrivedAt) <= maxAgeSeconds;
    return isRecentEnough ? cachedData : null;
  }

  /** Sends a request. Its reply is cached and passed to `answer`, and to callbacks that are added in the meantime. */
  private sendAndCache(type: string, key: string, fetch: Fetch<any>, answer: ReplyCallback<any>): void {
    const newRequest: PendingRequest = { at: clock.now(), waiting: [answer] };

    // Clearing the cache replaces both maps, and a disconnect replaces `pendingRequests`. Remember the current ones to
    // find out whether this has happened when the reply arrives.
    const { pendingRequests, dataMap } = this;
    pendingRequests.set(key, newRequest);

    fetch((reply: any) => {
      const isNewestRequest = pendingRequests.get(key) === newRequest;
      if (isNewestRequest) pendingRequests.delete(key);

      const wasCleared = dataMap !== this.dataMap;
      if (wasCleared) return;

      if (isReply(reply)) {
        this.setMapData(key, reply);
        reply[markOfReply(type)] = true;
      }

      const wasDisconnected = pendingRequests !== this.pendingRequests;
      if (wasDisconnected) return;
      for (const waitingCallback of newRequest.waiting) waitingCallback(reply);
    });
  }

  /**
   * Like `getData`, but returns a promise. The result is null if the request fails, or if the connection drops or the
   * account changes before the reply arrives.
   */
  protected fetchCached<Reply>(
    type: string,
    id: string | number,
    sendRequest: () => Promise<Reply | null | undefined>,
    maxAgeSeconds = -1,
  ): Promise<Reply | null> {
    const logFailure = (error: unknown) => void log.error('a request failed', type, id, error);
    const fetch = async (done: ReplyCallback<Reply>) => {
      const reply = await sendRequest().catch(logFailure);
      done(reply);
    };

    return new Promise((resolve) => {
      const settle: ReplyCallback<Reply> = (reply) => {
        this.pendingPromises.delete(settle);
        resolve(reply ?? null);
      };

      this.pendingPromises.add(settle);
      this.getData(type, id, fetch, settle, maxAgeSeconds);
    });
  }

  /** Resolves all waiting promises with null, because their replies are no longer passed on. */
  private cancelPromises(): void {
    for (const settle of [...this.pendingPromises]) settle(null);
  }
}

/** The field that distinguishes a cached reply from data that a manager has stored under the same key. */
const markOfReply = (type: string) => `__${type}`;

/** False for an empty reply and for errors that the client creates itself (time-out, empty body). */
function isReply(reply: any): boolean {
  return typeof reply === 'object' && reply !== null && !reply.__retErr;
}

/** Wraps a callback so that an error in it is logged, and the other callbacks still run. */
function withErrorLog<Reply>(callback: ReplyCallback<Reply>): ReplyCallback<Reply> {
  return (reply) => {
    try {
      callback(reply);
    } catch (error) {
      log.error('a callback of a reply failed', error);
    }
  };
}
