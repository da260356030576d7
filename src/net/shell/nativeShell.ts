/** The shell's bridge class: static methods by name, which take a command and its JSON and answer in JSON or nothing. */
type Bridge = Record<string, ((command: string, request: string) => string | null) | undefined>;

/** Hands a command to the bridge that the native shell puts on the page's global object before the page runs. */
export function callShell(method: string, command: string, request: string): string {
  const { nativeBridge } = globalThis as { nativeBridge?: Bridge };
  return nativeBridge?.[method]?.(command, request) ?? '';
}
