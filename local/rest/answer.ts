import { type Answer, Refused } from '../host.ts';

export const rest: Answer = async () => {
  throw new Refused(501, 'Not ready');
};
