import './uiHallStoryGuide.ts';
