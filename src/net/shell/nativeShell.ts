/**
 * The native shell's bridge class: its static methods by name. Each takes a command and its JSON, and returns JSON or
 * nothing.
 */
type Bridge = Record<string, ((command: string, request: string) => string | null) | undefined>;

/** Sends a command to the bridge that the native shell adds to the page's global object before the page runs. */
export function callShell(method: string, command: string, request: string): string {
  const { nativeBridge } = globalThis as { nativeBridge?: Bridge };
  return nativeBridge?.[method]?.(command, request) ?? '';
}
