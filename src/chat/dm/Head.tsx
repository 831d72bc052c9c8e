import { canCall } from '#/calls/calls';
import { firstName } from '#/core/format';
import { IconButton } from '#/core/kit';
import type { Person } from '#/core/people';
import { PersonHead } from '#/social/talk/PersonHead';

interface Props {
  partner: Person;
  seen: { online: boolean; line: string };
  typing: boolean;
  onBack(): void;
  onProfile(): void;
  onCall(video: boolean): void;
  onMenu(): void;
}

/** Who the conversation is with, whether they are here, and what can be done with it. */
export function Head({ onCall, onMenu, ...rest }: Props) {
  const first = firstName(rest.partner.name, 'Member');
  return (
    <PersonHead {...rest} back="Back to messages" quiet="Private conversation">
      {canCall() ? (
        <>
          <IconButton
            icon="videocam-outline"
            label={`Video call ${first}`}
            onPress={() => onCall(true)}
            bare
          />
          <IconButton icon="call-outline" label={`Voice call ${first}`} onPress={() => onCall(false)} bare />
        </>
      ) : null}
      <IconButton icon="ellipsis-vertical" label="Chat options" onPress={onMenu} bare />
    </PersonHead>
  );
}
