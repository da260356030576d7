export type Callback = (...args: any[]) => unknown;
type CallbackKey = string | number;

/** Keeps callbacks under a key until the answer for them is there. Keys are texts: 1 and "1" are the same. */
export class CallBackHelper {
  private callbackID = 0;
  private readonly callbackArr = new Map<string, Callback[]>();

  /** Without a key the callback gets a number of its own, which is the result. */
  saveCallback(key?: CallbackKey | null, callback?: Callback | null): number | null {
    const own = key == null ? ++this.callbackID : null;
    if (callback) {
      const name = String(key ?? own);
      const waiting = this.callbackArr.get(name);
      if (waiting) waiting.push(callback);
      else this.callbackArr.set(name, [callback]);
    }
    return own;
  }

  /** Also calls what is saved under the key meanwhile. After an exception the others go on waiting. */
  dealCallback(key: CallbackKey, ...args: unknown[]): void {
    const name = String(key);
    while (this.containKey(name)) this.callbackArr.get(name)!.shift()!(...args);
    this.callbackArr.delete(name);
  }

  /** Without a key, as with 0 or an empty one, everything is dropped. */
  clearCallback(key?: CallbackKey | null): void {
    if (key) this.callbackArr.delete(String(key));
    else this.callbackArr.clear();
  }

  containKey(key: CallbackKey): boolean {
    return !!this.callbackArr.get(String(key))?.length;
  }
}
