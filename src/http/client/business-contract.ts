/** Where market research is read: unsigned, and in an envelope of its own. */
export const BUSINESS_API_PREFIX = '/api/b2b/v1';

/** What most of its answers are wrapped in. */
export interface ResearchReply<Data, Meta = unknown> {
  data: Data;
  meta: Meta;
}

/** A page of a list. Later pages name the first one's snapshot in `expected_snapshot_id`; 409 when it is gone. */
export interface ResearchPage<Row, Meta = unknown> extends ResearchReply<Row[], Meta> {
  pagination: { has_more: boolean; next_offset: number | null };
}

export interface ResearchFailure {
  error: {
    code: string;
    /** Why data are not available yet: they are asked for again after a minute. */
    reason?: 'WARMING_UP' | 'DEPLOY_PENDING' | 'INDEX_OUT_OF_SYNC';
    /** Shown to the user as it stands. */
    message: string;
  };
}
