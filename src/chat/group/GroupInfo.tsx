import { useState } from 'react';
import { ActivityIndicator, FlatList, Text, TextInput, View } from 'react-native';
import {
  addMembers,
  changeGroup,
  choosePhoto,
  deleteGroup,
  type GroupMember,
  type GroupPermissions,
  type GroupRecord,
  removeMember,
  setAdmin,
} from '#/chat/group/data';
import { GroupAvatar } from '#/chat/group/GroupAvatar';
import { GroupPerms } from '#/chat/group/GroupPerms';
import { MemberRow } from '#/chat/group/MemberRow';
import { PickPeople } from '#/chat/group/PickPeople';
import { patchGroup, refreshGroups, refreshMembers } from '#/chat/group/useGroups';
import { useAction, useFailing, useOutcome } from '#/core/async';
import { type Ask, Confirm } from '#/core/Confirm';
import { choose, useChosen } from '#/core/choices';
import { clip, firstName } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { Around, IconButton, Input, Press, useUi } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { LENGTHS } from '#/core/lengths';
import type { Person } from '#/core/people';
import type { Rows } from '#/core/rows';
import { ScriptureText } from '#/core/ScriptureText';
import { SheetRow } from '#/core/SheetRow';
import { FullSheet } from '#/core/sheets';
import { themed, useTheme } from '#/core/theme';
import { useEntered } from '#/core/typed';
import { Spoken } from '#/platform/errors';

interface Props {
  me: string;
  group: GroupRecord;
  list: Rows<GroupMember[]>;
  onClose(): void;
  onLeft(said: string): void;
  onOpenProfile(id: string): void;
}

/** What a group is, who is in it, and what may be changed about it. */
export function GroupInfo({ me, group, list, onClose, onLeft, onOpenProfile }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const members = list.data ?? [];
  const count = list.data?.length ?? group.members;
  const admin = members.some((each) => each.id === me && each.admin);
  const mayEdit = admin || !group.only_admins_edit;
  const mayAdd = admin || group.members_can_add;
  const [picking, setPicking] = useState(false);
  const [ask, setAsk] = useState<Ask | null>(null);
  const notice = useOutcome();
  const [name, setName] = useState<string | null>(null);
  const [about, setAbout, describing] = useEntered<string | null>(`about ${group.id}`, null);

  const fail = useFailing(notice.fail);
  /** Runs a step; a refusal is said, and nothing here changes. */
  const attempt = async (run: () => Promise<unknown>): Promise<boolean> => {
    try {
      notice.clear();
      await run();
      return true;
    } catch (error) {
      fail(error);
      return false;
    }
  };
  const store = async (columns: Partial<GroupRecord>) => {
    await changeGroup(group.id, columns);
    patchGroup(group.id, columns);
    refreshGroups();
  };
  const allowing = `allowed in ${group.id}`;
  const allowed = useChosen<Partial<GroupPermissions>>(allowing, {});
  const allow = (part: Partial<GroupPermissions>) =>
    attempt(() => choose(allowing, part, store, (before, next) => ({ ...before, ...next })));
  const withMembers = async (run: () => Promise<unknown>) => {
    const done = await attempt(run);
    refreshMembers(group.id);
    refreshGroups();
    return done;
  };

  const photo = useAction(async () => {
    const chosen = await choosePhoto(me).catch((error) => {
      throw error instanceof Spoken ? error : new Spoken('The picture could not be changed.');
    });
    if (chosen) await store({ photo_path: chosen.path });
  }, notice);
  const saveName = async () => {
    const next = clip((name ?? '').trim(), LENGTHS.chat_groups.name);
    // Typed on meanwhile, it stays open.
    if (next && (await attempt(() => store({ name: next })))) setName((now) => (now === name ? null : now));
  };
  const editAbout = () => setAbout(group.about ?? '');
  const saveAbout = async () => {
    const next = clip((about ?? '').trim(), LENGTHS.chat_groups.about);
    if (await attempt(() => describing(() => store({ about: next || null }))))
      setAbout((now) => (now === about ? null : now));
  };
  const add = async (people: Person[]) => {
    setPicking(false);
    const ids = people.map(({ id }) => id);
    if (await withMembers(() => addMembers(group.id, ids))) notice.say(`${people.length} added.`);
  };
  const end = (run: () => Promise<unknown>, said: string) => async () => {
    if (!(await attempt(run))) return;
    refreshGroups();
    onLeft(said);
  };

  const askRole = (who: GroupMember) =>
    setAsk({
      title: who.name,
      text: 'What would you like to do?',
      yes: who.admin ? 'Remove as admin' : 'Make admin',
      fn: () => withMembers(() => setAdmin(group.id, who.id, !who.admin)),
    });
  const askRemove = (who: GroupMember) =>
    setAsk({
      title: `Remove ${firstName(who.name, 'Member')}?`,
      text: 'They will no longer see this group.',
      yes: 'Remove',
      danger: true,
      fn: () => withMembers(() => removeMember(group.id, who.id)),
    });
  const askLeave = () =>
    setAsk({
      title: 'Leave this group?',
      text: 'You will stop getting its messages.',
      yes: 'Leave',
      danger: true,
      fn: end(() => removeMember(group.id, me), 'You left the group.'),
    });
  const askDelete = () =>
    setAsk({
      title: 'Delete this group?',
      text: 'The group and all its messages are deleted for everyone.',
      yes: 'Delete',
      danger: true,
      fn: end(() => deleteGroup(group.id), 'The group was deleted.'),
    });
  const profile = (id: string) => {
    onClose();
    onOpenProfile(id);
  };

  const description = (
    <ScriptureText before={onClose} style={[ui.body, styles.fill]}>
      {group.about}
    </ScriptureText>
  );
  const head = (
    <View style={styles.top}>
      <Press
        aria-label={mayEdit ? 'Change the group photo' : 'Group photo'}
        disabled={!mayEdit}
        onPress={() => photo.go()}
        style={styles.photo}
        held={styles.held}
      >
        <GroupAvatar group={group} size={104} />
        {mayEdit ? (
          <View style={styles.camera}>
            {photo.busy ? (
              <ActivityIndicator size="small" color={colors.onGold} />
            ) : (
              <Icon name="camera" size={17} color={colors.onGold} />
            )}
          </View>
        ) : null}
      </Press>

      {name === null ? (
        <Press
          disabled={!mayEdit}
          aria-label={mayEdit ? `${group.name}. Change the name` : group.name}
          onPress={() => setName(group.name)}
          style={styles.line}
          held={styles.held}
        >
          <Text style={styles.name}>{group.name}</Text>
          {mayEdit ? <Icon name="pencil" size={16} color={colors.mute} /> : null}
        </Press>
      ) : (
        <View style={styles.edit}>
          <TextInput
            aria-label="Group name"
            autoFocus
            maxLength={LENGTHS.chat_groups.name}
            value={name}
            onChangeText={setName}
            onSubmitEditing={saveName}
            style={[ui.input, styles.fill]}
          />
          <IconButton icon="checkmark" label="Save the name" onPress={saveName} />
        </View>
      )}
      <Text style={ui.mute}>{`Private group · ${count} members`}</Text>

      {about !== null ? (
        <View style={styles.edit}>
          <Input
            aria-label="Description"
            placeholder="Description"
            autoFocus
            multiline
            maxLength={LENGTHS.chat_groups.about}
            value={about}
            onChangeText={setAbout}
            style={[styles.fill, styles.about]}
          />
          <IconButton icon="checkmark" label="Save the description" onPress={saveAbout} />
        </View>
      ) : group.about && mayEdit ? (
        <Around onPress={editAbout} style={styles.edit}>
          {description}
          <IconButton icon="pencil" label="Change the description" onPress={editAbout} bare />
        </Around>
      ) : group.about ? (
        <View style={styles.edit}>{description}</View>
      ) : mayEdit ? (
        <Press onPress={editAbout} style={styles.line} held={styles.held}>
          <Text style={styles.link}>+ Add a description</Text>
        </Press>
      ) : null}

      {notice.text ? (
        <Heard role="alert" style={styles.notice}>
          {notice.text}
        </Heard>
      ) : null}

      <Text style={styles.part}>{`PERMISSIONS${admin ? '' : ' · set by the admins'}`}</Text>
      <View style={styles.wide}>
        <GroupPerms value={{ ...group, ...allowed }} disabled={!admin} onChange={allow} />
        {mayAdd ? (
          <SheetRow icon="person-add-outline" text="Add people" onPress={() => setPicking(true)} />
        ) : null}
      </View>
      <Text style={styles.part}>{`${count} MEMBERS`}</Text>
    </View>
  );

  return (
    <FullSheet title="Group info" back onClose={onClose}>
      <FlatList
        data={members}
        keyExtractor={({ id }) => id}
        ListHeaderComponent={head}
        ListEmptyComponent={<ListState of={list} />}
        renderItem={({ item }) => (
          <MemberRow
            who={item}
            mine={item.id === me}
            onPress={item.id === me ? undefined : () => profile(item.id)}
            onRole={admin && item.id !== me ? () => askRole(item) : undefined}
            onRemove={admin && item.id !== me ? () => askRemove(item) : undefined}
          />
        )}
        ListFooterComponent={
          <View style={styles.foot}>
            <SheetRow icon="exit-outline" text="Leave group" danger onPress={askLeave} />
            {admin ? <SheetRow icon="trash-outline" text="Delete group" danger onPress={askDelete} /> : null}
          </View>
        }
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.list}
      />
      {picking ? (
        <PickPeople
          title="Add people"
          cta="Add to group"
          exclude={members.map(({ id }) => id)}
          onClose={() => setPicking(false)}
          onDone={add}
        />
      ) : null}
      <Confirm ask={ask} onClose={() => setAsk(null)} />
    </FullSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  list: { width: '100%', maxWidth: 640, alignSelf: 'center', paddingHorizontal: 18, paddingBottom: 40 },
  top: { alignItems: 'center', gap: 8, paddingTop: 18 },
  photo: { borderRadius: 56 },
  held: { opacity: 0.7 },
  camera: {
    position: 'absolute',
    left: 0,
    bottom: 0,
    width: 34,
    height: 34,
    borderRadius: 17,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 3,
    borderColor: colors.bg,
    backgroundColor: colors.gold,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44, borderRadius: 12 },
  name: { color: colors.ink, fontSize: 22, lineHeight: 28, fontWeight: '800', textAlign: 'center' },
  edit: { alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center', gap: 10 },
  fill: { flex: 1, minWidth: 0 },
  about: { minHeight: 80, textAlignVertical: 'top' },
  link: { color: colors.link, fontSize: 14.5, fontWeight: '700' },
  notice: {
    alignSelf: 'stretch',
    padding: 10,
    borderRadius: 12,
    overflow: 'hidden',
    backgroundColor: colors.soft,
    color: colors.ink,
    fontSize: 14,
    textAlign: 'center',
  },
  part: {
    alignSelf: 'stretch',
    marginTop: 12,
    color: colors.mute,
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '800',
    letterSpacing: 0.6,
  },
  wide: { alignSelf: 'stretch', gap: 8 },
  foot: { marginTop: 14 },
}));
