export type Callback = (...args: any[]) => unknown;
type CallbackKey = string | number;

/** Keeps callbacks under a key until their response arrives. Keys are converted to text: 1 and "1" are the same. */
export class CallBackHelper {
  private callbackID = 0;
  private readonly callbackArr = new Map<string, Callback[]>();

  /** Stores a callback under a key. Without a key, a new number becomes the key and is returned. */
  saveCallback(key?: CallbackKey | null, callback?: Callback | null): number | null {
    const newKey = key == null ? ++this.callbackID : null;
    if (!callback) return newKey;

    const keyText = String(key ?? newKey);
    const callbacks = this.callbackArr.get(keyText);
    if (callbacks) callbacks.push(callback);
    else this.callbackArr.set(keyText, [callback]);

    return newKey;
  }

  /**
   * Calls and removes all callbacks under a key, including those that are saved meanwhile. If one throws, the remaining
   * ones stay saved.
   */
  dealCallback(key: CallbackKey, ...args: unknown[]): void {
    const keyText = String(key);
    while (this.containKey(keyText)) {
      const callback = this.callbackArr.get(keyText)!.shift()!;
      callback(...args);
    }

    this.callbackArr.delete(keyText);
  }

  /** Removes the callbacks under a key. Without a key, or with 0 or an empty text, removes all callbacks. */
  clearCallback(key?: CallbackKey | null): void {
    if (key) this.callbackArr.delete(String(key));
    else this.callbackArr.clear();
  }

  /** Whether a callback is waiting under this key. */
  containKey(key: CallbackKey): boolean {
    return !!this.callbackArr.get(String(key))?.length;
  }
}
