import './TaskPage.ts';
import './uiacttask.ts';
import './UiWxGuide.ts';
