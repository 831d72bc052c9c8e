import { firstName } from '#/core/format';
import type { IconName } from '#/core/Icon';

interface Period {
  icon: IconName;
  /** "{n}" stands for the first name. */
  lines: string[];
}

const GREETINGS = {
  sunday: {
    icon: 'sunny',
    lines: ['Happy Sunday, {n}', 'It’s the Lord’s day, {n}', 'See you in church, {n}', 'Sunday joy, {n}'],
  },
  dawn: {
    icon: 'partly-sunny-outline',
    lines: [
      'Up with the dawn, {n}',
      'Early with God, {n}',
      'First light, first prayer',
      'Morning watch, {n}',
    ],
  },
  morning: {
    icon: 'sunny-outline',
    lines: [
      'Good morning, {n}',
      'New mercies this morning',
      'Rise and shine, {n}',
      'Morning grace, {n}',
      'Fresh oil for today, {n}',
      'This is the day, {n}',
    ],
  },
  afternoon: {
    icon: 'sunny',
    lines: [
      'Good afternoon, {n}',
      'Grace for the afternoon',
      'Keep shining, {n}',
      'Afternoon peace, {n}',
      'Halfway there, {n}',
      'Strength for today, {n}',
    ],
  },
  evening: {
    icon: 'moon-outline',
    lines: [
      'Good evening, {n}',
      'Evening grace, {n}',
      'Evening thoughts',
      'Rest in His peace, {n}',
      'Well done today, {n}',
      'Wind down with the Word',
    ],
  },
  night: {
    icon: 'moon',
    lines: [
      'Still up, {n}?',
      'Peace for the night',
      'He never sleeps, {n}',
      'Late-night with God',
      'Quiet hours, {n}',
    ],
  },
} satisfies Record<string, Period>;

function periodOf(now: Date): Period {
  const hour = now.getHours();
  if (now.getDay() === 0 && hour >= 5 && hour < 21) return GREETINGS.sunday;
  if (hour < 5 || hour >= 22) return GREETINGS.night;
  if (hour < 7) return GREETINGS.dawn;
  if (hour < 12) return GREETINGS.morning;
  return hour < 17 ? GREETINGS.afternoon : GREETINGS.evening;
}

/** The greeting of this part of the day; it stays the same until the next part begins. */
export function greetingFor(name: string, now: Date): { icon: IconName; line: string } {
  const { icon, lines } = periodOf(now);
  const first = firstName(name);
  const fitting = lines.filter((line) => line.includes('{n}') === (first !== ''));
  const choice = fitting.length > 0 ? fitting : lines;
  const day = now.getFullYear() * 400 + now.getMonth() * 32 + now.getDate();
  return { icon, line: choice[day % choice.length]!.replace('{n}', () => first || 'friend') };
}
