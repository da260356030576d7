/** What the native shell offers. The page inside it says how its static methods are reached. */
export const nativeShell = {
  /** Hands a command and its JSON to a method of the shell's bridge class. The answer is JSON too, or empty. */
  call: (_method: string, _command: string, _request: string): string => '',
};
