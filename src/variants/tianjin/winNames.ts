/**
 * Clips that announce the patterns of a win. Each pattern is followed by a space, because the server's text is looked
 * up unchanged.
 */
export const WIN_CLIPS: Readonly<Record<string, number | undefined>> = {
  '素胡 提溜 ': 71,
  // These two share a clip, which speaks the last text, because 混吊 also describes a win with 双混吊.
  '双混吊 ': 74,
  '混吊 ': 74,
  '捉五 ': 76,
  '双混吊 捉五 ': 77,
  '杠开 ': 78,
  '龙 ': 79,
  '杠开 龙 ': 81,
  '杠开 混吊 ': 82,
  '杠开 捉五 ': 83,
  '混吊 龙 ': 84,
  '捉五 龙 ': 86,
  '本混 龙 ': 87,
  '杠开 双混吊 捉五 ': 88,
  '杠开 混吊 龙 ': 91,
  '混吊 本混 龙 ': 92,
  '双混吊 捉五 龙 ': 93,
  '杠开 捉五 龙 ': 94,
  '杠开 本混 龙 ': 95,
  '捉五 本混 龙 ': 96,
  '杠开 混吊 本混 龙 ': 97,
  '双混吊 捉五 本混 龙 ': 98,
  '杠开 捉五 本混 龙 ': 99,
};
