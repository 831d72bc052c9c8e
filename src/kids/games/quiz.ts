import { QUIZ_QUESTIONS } from '#/kids/games/quizQuestions';
import type { ArtName } from '#/kids/kit/pictures';
import { type Chance, shuffle } from '#/kids/kit/shuffle';

const ASKED = 8;

export interface Quiz {
  deck: readonly { question: string; answer: string; options: readonly string[]; art: ArtName }[];
  index: number;
  score: number;
  picked: string | null;
}

export const dealQuiz = (chance?: Chance): Quiz => ({
  deck: shuffle(QUIZ_QUESTIONS, chance)
    .slice(0, ASKED)
    .map((each) => ({ ...each, options: shuffle(each.options, chance) })),
  index: 0,
  score: 0,
  picked: null,
});

export function answer(quiz: Quiz, option: string): Quiz {
  const asked = quiz.deck[quiz.index];
  if (!asked || quiz.picked !== null) return quiz;
  return { ...quiz, picked: option, score: quiz.score + (option === asked.answer ? 1 : 0) };
}

export const nextQuestion = (quiz: Quiz): Quiz => ({ ...quiz, picked: null, index: quiz.index + 1 });

export const earnsStar = ({ score }: Quiz): boolean => score >= 5;

export const praise = ({ score }: Quiz): string =>
  score >= 7
    ? 'Wow, Bible champion! 🏆'
    : score >= 5
      ? 'Great job! A star for your ark.'
      : 'Good try! Read the stories and play again.';
