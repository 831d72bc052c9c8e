import { Text } from 'react-native';
import { useUi } from '#/core/kit';
import type { MemberCard } from '#/core/people';
import { PeopleSearch } from '#/social/people/PeopleSearch';
import { PersonTick } from '#/social/people/PersonTick';
import { useMembers } from '#/social/people/usePeople';

interface Props {
  picked: MemberCard[];
  onPick(people: MemberCard[]): void;
  height: number;
}

/** Members to tick, in the order of their names. */
export function MemberPicker({ picked, onPick, height }: Props) {
  const ui = useUi();
  const members = useMembers(1000);
  return (
    <PeopleSearch<MemberCard>
      label="Search members"
      offered={{ ...members, data: members.data ?? [] }}
      empty={members.data ? 'No one matches.' : 'Loading members…'}
      height={height}
      row={(card) => {
        const others = picked.filter(({ id }) => id !== card.id);
        const on = others.length < picked.length;
        return (
          <PersonTick
            card={card}
            size={38}
            line=""
            on={on}
            onPress={() => onPick(on ? others : [...picked, card])}
          />
        );
      }}
    >
      <Text style={ui.mute}>{picked.length} chosen</Text>
    </PeopleSearch>
  );
}
