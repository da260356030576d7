import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { combineStops } from '../events/combineStops.ts';
import { EventHelper } from '../events/EventHelper.ts';
import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';

type Answer<Reply> = (reply?: Reply | null) => void;
/** Sends a request and passes its reply to `done`, once. */
export type Fetch<Reply> = (done: Answer<Reply>) => void;

/** A pending request, and the callbacks that wait for its reply. */
interface Asked {
  at: number;
  waiting: Answer<any>[];
}

/**
 * Base class of the managers. It caches the server's replies by request type and id, so that screens can request data
 * as often as they like. Requests made while the same one is pending share its reply.
 */
export class ManagerHelper {
  /** The last request of each kind, until its reply arrives. */
  private onTheWay = new Map<string, Asked>();
  protected dataMap = new Map<string, any>();
  protected timeMap = new Map<string, number>();
  private readonly promised = new Set<Answer<any>>();

  /** Also binds the decorated methods of the subclass. */
  wake(): Stop {
    return combineStops(
      // The decorators of a base class don't apply to a subclass that has its own, so these listeners are added here.
      eventMananger.AddListener(EventName.on_net_disconnect, this.on_net_disconnect, this),
      eventMananger.AddListener(EventName.on_account_change, this.on_account_change, this),
      EventHelper.listen(this),
    );
  }

  /** Cached replies count as outdated, but callers who accept any age still get them. */
  on_net_disconnect(): void {
    this.timeMap.clear();
    this.onTheWay = new Map();
    this.endPromises();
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
    this.onTheWay.delete(key);
  }

  clearMapData(): void {
    this.onTheWay = new Map();
    this.dataMap = new Map();
    this.timeMap = new Map();
    this.endPromises();
  }

  /**
   * Passes the reply to the callback, at once if a cached one is not older than `maxAgeSeconds` (negative: any age).
   * With 0 it is always fetched again, but requests made at the same moment share one reply. A disconnect drops the
   * callback; callers who need an answer use `getDataPromise`.
   */
  getData<Reply = any>(
    type: string,
    id: string | number,
    fetch: Fetch<Reply>,
    callback?: Answer<Reply> | null,
    maxAgeSeconds = -1,
  ): void {
    const now = clock.now();
    const key = `${type}_${id}`;
    const mark = `__${type}`;
    const { onTheWay, dataMap } = this;
    const waiting = callback ? [guarded(callback)] : [];
    const running = onTheWay.get(key);
    const isJustAsked = running?.at === now;
    const stored = this.getMapData(key);
    const age = (now - (this.timeMap.get(key) ?? 0)) / 1000;
    if (!isJustAsked && stored?.[mark] && (maxAgeSeconds < 0 || age <= maxAgeSeconds)) {
      for (const answer of waiting) answer(stored);
      return;
    }
    if (running && (isJustAsked || maxAgeSeconds)) {
      running.waiting.push(...waiting);
      return;
    }
    const own = { at: now, waiting };
    onTheWay.set(key, own);
    fetch((reply: any) => {
      if (onTheWay.get(key) === own) onTheWay.delete(key);
      // After a change of account a late reply is discarded.
      if (dataMap !== this.dataMap) return;
      if (isReply(reply)) {
        this.setMapData(key, reply);
        reply[mark] = true;
      }
      if (onTheWay === this.onTheWay) for (const answer of waiting) answer(reply);
    });
  }

  /**
   * Like `getData`, but returns a promise: null if the connection drops or the account changes before the reply
   * arrives.
   */
  getDataPromise<Reply = any>(
    type: string,
    id: string | number,
    fetch: Fetch<Reply>,
    maxAgeSeconds = -1,
  ): Promise<Reply | null> {
    return new Promise((resolve) => {
      const settle: Answer<Reply> = (reply) => {
        this.promised.delete(settle);
        resolve(reply ?? null);
      };
      this.promised.add(settle);
      this.getData(type, id, fetch, settle, maxAgeSeconds);
    });
  }

  /** Like `getDataPromise`, for a request that is a promise itself. If it fails, the result is null. */
  protected cached<Reply>(
    type: string,
    id: string | number,
    ask: () => Promise<Reply | null | undefined>,
    maxAgeSeconds = -1,
  ): Promise<Reply | null> {
    const fetch = async (done: Answer<Reply>) => {
      const reply = await ask().catch((error) => void log.error('a request failed', type, id, error));
      done(reply);
    };
    return this.getDataPromise(type, id, fetch, maxAgeSeconds);
  }

  private endPromises(): void {
    for (const settle of [...this.promised]) settle(null);
  }
}

/** False for an empty reply and for errors that the client creates itself (time-out, empty body). */
function isReply(reply: any): boolean {
  return typeof reply === 'object' && reply !== null && !reply.__retErr;
}

function guarded<Reply>(callback: Answer<Reply>): Answer<Reply> {
  return (reply) => {
    try {
      callback(reply);
    } catch (error) {
      log.error('a callback of a reply failed', error);
    }
  };
}
