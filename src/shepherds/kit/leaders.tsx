import { type RefObject, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { PersonRow } from '#/core/PersonRow';
import type { MemberCard } from '#/core/people';
import { BottomSheet } from '#/core/sheets';
import { themed, useTheme } from '#/core/theme';
import { useArea } from '#/shepherds/area';
import type { Leader } from '#/shepherds/types';
import { PeopleSearch } from '#/social/people/PeopleSearch';
import { useMembers } from '#/social/people/usePeople';

interface PickerProps {
  title?: string;
  /** Holds what was typed, for when it is opened again. */
  searched: RefObject<string>;
  onPick(card: MemberCard): void;
  onClose(): void;
}

/** Any member of the church, found by name. */
export function MemberPicker({ title = 'Choose a member', searched, onPick, onClose }: PickerProps) {
  const { colors } = useTheme();
  return (
    <BottomSheet list title={title} onClose={onClose}>
      <PeopleSearch
        label="Search by name"
        offered={useMembers()}
        empty="No member of that name."
        searched={searched}
        withMe
        height={380}
        autoFocus
        row={(card) => (
          <PersonRow
            card={card}
            size={38}
            line={card.username ? `@${card.username}` : ''}
            onPress={() => onPick(card)}
            right={<Icon name="add-circle-outline" color={colors.primary} />}
          />
        )}
      />
    </BottomSheet>
  );
}

interface FieldProps {
  label: string;
  /** The id of the member; name and picture are looked up among the area's leaders. */
  value: string | null;
  /** The name of the member whom it begins with, in case they are no leader. */
  name?: string | null;
  onChange(id: string | null): void;
  /** The title of the list to choose from. */
  title?: string;
}

/** One leader: chosen among all members, and given up again. */
export function LeaderField({ label, value, name: given, onChange, title }: FieldProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { people } = useArea();
  const [picking, setPicking] = useState(false);
  const searched = useRef('');
  // A member who was chosen just now leads nothing yet.
  const [picked, setPicked] = useState<Leader | null>(
    value && given ? { id: value, name: given, avatar_path: null } : null,
  );
  const known = people.find(({ id }) => id === value);
  const shown = known ?? (picked?.id === value ? picked : null);
  const name = shown?.name ?? 'Member';
  return (
    <View style={styles.field}>
      <Text style={ui.label}>{label}</Text>
      <View style={styles.row}>
        <Press
          aria-label={value ? `${label}: ${name}` : `${label}: choose`}
          onPress={() => setPicking(true)}
          style={styles.choose}
        >
          {value ? (
            <>
              <Avatar path={shown?.avatar_path} name={name} size={30} />
              <Text numberOfLines={2} style={[ui.body, styles.name]}>
                {name}
              </Text>
            </>
          ) : (
            <>
              <Icon name="person-add-outline" size={20} color={colors.mute} />
              <Text style={[ui.body, styles.name, { color: colors.mute }]}>Choose…</Text>
              <Icon name="chevron-forward" size={18} color={colors.mute} />
            </>
          )}
        </Press>
        {value && (
          <Press aria-label={`Remove ${name}`} onPress={() => onChange(null)} style={styles.clear}>
            <Icon name="close-circle" size={20} color={colors.mute} />
          </Press>
        )}
      </View>
      {shown && !known && (
        <Text style={ui.mute}>
          {name} can’t open Rivaderir Evavar yet. Senior leadership appoints them under Leaders.
        </Text>
      )}
      {picking && (
        <MemberPicker
          title={title}
          searched={searched}
          onClose={() => setPicking(false)}
          onPick={({ id, name: found, avatar_path = null }) => {
            setPicking(false);
            setPicked({ id, name: found, avatar_path });
            onChange(id);
          }}
        />
      )}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  field: { gap: 8 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 50,
    borderRadius: 14,
    backgroundColor: colors.raised,
  },
  choose: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 50,
    paddingHorizontal: 14,
  },
  name: { flex: 1 },
  clear: { width: 48, height: 50, alignItems: 'center', justifyContent: 'center' },
}));
